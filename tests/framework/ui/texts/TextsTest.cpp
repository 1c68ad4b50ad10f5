/*
 * Checks how values become text on labels and how durations and time differences are worded. A
 * TextSetter combines a format, taken from a translation or from its own field, with the values
 * last given to it, and writes the result to the Label beside it. Because it keeps those values, a
 * change of language rewrites the label without another SetText. The later tests call the
 * TimeFormatter functions directly and pass them the localisation, which may be null.
 */
#include "engine/text/Label.h"
#include "framework/ui/texts/DateTimeSpan.h"
#include "framework/ui/texts/TextSetter.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "tests/support/framework/EnvironmentVariable.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/TestLocalization.h"

namespace Tessane {

namespace {

using namespace std::chrono;
using namespace TimeFormatter;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

class TextsTest : public FrameworkTest {
protected:
    // Both arguments are pasted into the JSON as they are, so active has to be the word true or
    // false. The text "untouched" shows whether the setter has written anything yet.
    TextSetter& ShowSetter(const std::string& fields, const std::string& active = "true") {
        const std::string child = R"({"name": "Text", "Label": {"_text": "untouched"}, "active": )" + active;
        return *Show(R"({"children": [)" + child + R"(, "TextSetter": {)" + fields + "}}]}")
                    .Find("Text")
                    ->Get<TextSetter>();
    }
    static std::string TextOf(const TextSetter& setter) { return setter.Object().Get<Label>()->Text(); }
    // The frame after the change lets the setters rewrite their labels before a test reads them.
    void Speak(const std::string& language) {
        _localization.SetLanguage(language);
        Step();
    }

    TestLocalization _localization;
};

TEST_F(TextsTest, ValuesAreWrittenByTheFormatting) {
    // The string "20000" is shortened to 20k like a number but gets no gap in NumberWithGaps.
    // Shortening drops the fractions of small numbers, 2.5 to 2 and 0.1 to 0, and zero gets no
    // plus sign. An empty optional gives empty text, and UINT64_MAX comes out in full under each
    // formatting.
    const struct {
        std::string Formatting, Expected;
    } cases[] = {{"None", "12000|0|-3000000|20000|0.1|2.5|abc||18446744073709551615"},
                 {"NumberWithSymbols", "12k|0|-3M|20k|0|2|abc||18446744073709551615"},
                 {"NumberWithSymbolsSigned", "+12k|0|-3M|+20k|0|+2|abc||18446744073709551615"},
                 {"NumberWithGaps", "12\u00a0000|0|-3\u00a0000\u00a0000|20000|0.1|2.5|abc||18446744073709551615"}};
    for (const auto& [formatting, expected] : cases) {
        TextSetter& setter = ShowSetter(R"("_formatting": ")" + formatting + '"');
        setter.Setup("", "{0}|{1}|{2}|{3}|{4}|{5}|{6}|{7}|{8}");
        setter.SetText(12000, 0u, std::optional(-3'000'000), "20000", 0.1f, 2.5, std::string("abc"),
                       std::optional<int>(), UINT64_MAX);
        EXPECT_EQ(TextOf(setter), expected);
    }
}

TEST_F(TextsTest, SecondsAreWrittenInTheLanguage) {
    TextSetter& setter = ShowSetter(R"("_formatting": "Duration")");
    // 270 is 4 * 60 + 30. Here 300 loses its zero seconds, which FormatToHumanReadable keeps when
    // asked for two units.
    for (const auto& [seconds, expected] :
         {std::pair(0, "0s"), {10, "10s"}, {270, "4m 30s"}, {300, "5m"}, {5400, "1h 30m"}}) {
        setter.SetText(seconds);
        EXPECT_EQ(TextOf(setter), expected);
    }
    // The last value, 5400, is written again in German.
    Speak("de");
    EXPECT_EQ(TextOf(setter), "1 Std. 30 Min.");
}

TEST_F(TextsTest, TheDecimalPointIsThatOfTheLanguage) {
    TextSetter& points = ShowSetter(R"("_formatting": "NumberWithSymbols")");
    TextSetter& chance = ShowSetter("");
    points.SetText(15800);
    // The string 1.2.3 is text and keeps its points in German, while the number becomes 3,5 even
    // without a formatting.
    chance.SetText(3.5f, "1.2.3");
    EXPECT_EQ(TextOf(points) + ", " + TextOf(chance), "15.8k, 3.5 1.2.3");
    Speak("de");
    EXPECT_EQ(TextOf(points) + ", " + TextOf(chance), "15,8k, 3,5 1.2.3");
}

TEST_F(TextsTest, LabelsKeepTheirLastValuesInAnotherLanguage) {
    // The German text uses only the second value, which is no error. T_NEW has no German text and
    // stays English.
    _localization.Add("T_RANK", "Rank {0} of {1}", "einer von {1}");
    _localization.Add("T_NEW", "{0} new");
    const struct {
        // Woken is the text before any SetText: a translation without placeholders is written at
        // once, one with placeholders waits for its values. With neither tag nor format the values
        // are joined by a space.
        std::string Fields, Woken, English, German;
    } cases[] = {{R"("_translationTag": "T_ENERGY")", "untouched", "Energy: 5 of 9", "Energie: 5 von 9"},
                 {R"("_translationTag": "T_PLAY")", "Play", "Play", "Spielen"},
                 {R"("_translationTag": "T_RANK")", "untouched", "Rank 5 of 9", "einer von 9"},
                 {R"("_translationTag": "T_NEW")", "untouched", "5 new", "5 new"},
                 {R"("_translationTag": "T_UNKNOWN", "_textFormat": "{0}/{1}")", "untouched", "5/9", "5/9"},
                 {"", "untouched", "5 9", "5 9"}};
    for (const auto& [fields, woken, english, german] : cases) {
        SCOPED_TRACE(fields);
        Speak("en");
        TextSetter& setter = ShowSetter(fields);
        EXPECT_EQ(TextOf(setter), woken);
        setter.SetText(1, 2);
        setter.SetText(5, 9);
        EXPECT_EQ(TextOf(setter), english);
        // An inactive label has to follow the language too.
        setter.Object().SetActive(false);
        Speak("de");
        EXPECT_EQ(TextOf(setter), german);
    }
}

TEST_F(TextsTest, AValueWithWordsOfItsOwnIsMadeAnewInAnotherLanguage) {
    TextSetter& setter = ShowSetter(R"("_textFormat": "-{0}-")");
    // Given as a function, the value is fetched again after the change of language; a finished
    // string would stay "Play".
    setter.SetText([] { return FindLocalization()->Translate("T_PLAY"); });
    EXPECT_EQ(TextOf(setter), "-Play-");
    Speak("de");
    EXPECT_EQ(TextOf(setter), "-Spielen-");
}

TEST_F(TextsTest, ValuesGivenBeforeWakingStay) {
    // The object starts inactive, so the values arrive before the setter wakes, and waking must
    // not discard them.
    TextSetter& setter = ShowSetter(R"("_translationTag": "T_ENERGY")", "false");
    setter.SetText(5, 9);
    setter.Object().SetActive(true);
    EXPECT_EQ(TextOf(setter), "Energy: 5 of 9");
}

TEST_F(TextsTest, SetupChangesTheFormatAndWritesNothing) {
    TextSetter& setter = ShowSetter("");
    setter.Setup("T_UNKNOWN", "else");
    EXPECT_EQ(setter.TextFormat(), "else");
    // A known tag wins over "else", but the label changes only at SetText, which needs no values
    // here.
    setter.Setup("T_PLAY", "else");
    EXPECT_EQ(TextOf(setter), "untouched");
    setter.SetText();
    EXPECT_EQ(TextOf(setter), "Play");
    Speak("de");
    EXPECT_EQ(TextOf(setter), "Spielen");
}

TEST_F(TextsTest, TooFewValuesShowTheFormat) {
    TextSetter& setter = ShowSetter(R"("_translationTag": "T_ENERGY")");
    // One value for two placeholders: the bare format is shown, and the failure is reported
    // instead of thrown.
    setter.SetText(5);
    EXPECT_EQ(TextOf(setter), "Energy: {0} of {1}");
    EXPECT_THAT(Problems(), ElementsAre("Error while formatting text."));
    for (const char* detail :
         {"Exception: FormatError", "Format: Energy: {0} of {1}", "Text tag: T_ENERGY", "Parameters count: 1"})
        EXPECT_THAT(Log(), Contains(HasSubstr(detail)));
}

TEST_F(TextsTest, WithoutALocalisationOnlyValuesAreLeft) {
    // Without the service neither the tag nor _textFormat is used, and the values are joined by a
    // space.
    Core().RemoveService<ILocalization>();
    TextSetter& setter = ShowSetter(R"("_translationTag": "T_ENERGY", "_textFormat": "{0}/{1}")");
    setter.SetText(5, "abc");
    EXPECT_EQ(TextOf(setter), "5 abc");
    EXPECT_EQ(FormatToHumanReadable(59, 2, nullptr), "");
    EXPECT_EQ(TimeTillNow(0, nullptr), " ");
}

TEST_F(TextsTest, Durations) {
    // Units are cut off, not rounded: 86399 is one second short of a day and gives 23h. 86705 is
    // 86400 + 305, a day and 5:05, and the stopwatch with days leaves out the zero hours. A zero
    // at the end is dropped in "1h" and "1d" but kept in "5m 0s" and "1d 0h". A negative value has
    // one minus in front: -90061 is minus 1 day, 1 hour, 1 minute and 1 second.
    const struct {
        std::int64_t Seconds;
        std::string OneUnit, TwoUnits, ThreeUnits, StopWatch, WithDays;
    } cases[] = {
        {0, "0s", "0s", "0s", "00:00", "00:00"},
        {59, "59s", "59s", "59s", "00:59", "00:59"},
        {300, "5m", "5m 0s", "5m 0s", "05:00", "05:00"},
        {3600, "1h", "1h", "1h 0m 0s", "1:00:00", "1:00:00"},
        {3725, "1h", "1h 2m", "1h 2m 5s", "1:02:05", "1:02:05"},
        {86399, "23h", "23h 59m", "23h 59m 59s", "23:59:59", "23:59:59"},
        {86400, "1d", "1d", "1d 0h", "24:00:00", "1d 00:00"},
        {86705, "1d", "1d", "1d 0h 5m", "24:05:05", "1d 05:05"},
        {-90, "-1m", "-1m 30s", "-1m 30s", "-01:30", "-01:30"},
        {-90061, "-1d", "-1d 1h", "-1d 1h 1m", "-25:01:01", "-1d 1:01:01"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(FormatToHumanReadable(c.Seconds, 1, &_localization), c.OneUnit);
        EXPECT_EQ(FormatToHumanReadable(c.Seconds, 2, &_localization), c.TwoUnits);
        EXPECT_EQ(FormatToHumanReadable(c.Seconds, 3, &_localization), c.ThreeUnits);
        EXPECT_EQ(StopWatch(c.Seconds), c.StopWatch);
        EXPECT_EQ(StopWatchWithDays(c.Seconds, &_localization), c.WithDays);
    }
}

TEST_F(TextsTest, AgoCountsOnTheLocalCalendar) {
    // The sign in a POSIX TZ value counts westwards, so EAST-3 is three hours ahead of UTC, which
    // timestampOf takes off again.
    const EnvironmentVariable zone("TZ", "EAST-3");
    const auto at = [](year_month_day date, seconds time = 0s) { return local_days(date) + time; };
    const auto timestampOf = [](local_seconds time) { return (time - 3h).time_since_epoch().count(); };
    // Span holds years, months, days, hours and minutes; the text names the largest that is not
    // zero. A month after 31 January ends on the last of February, so 28 February is a full month
    // in 2023 but 28 days in 2024, which has a 29th. In the last case three years lead to 28
    // February 2023, a month to 28 March and a day to the 29th.
    const struct {
        local_seconds From, To;
        DateTimeSpan Span;
        std::string Text;
    } cases[] = {
        {at(2023y / 5 / 1), at(2023y / 5 / 1, 59s), {}, "now"},
        {at(2023y / 5 / 1), at(2023y / 5 / 1, 60s), {0, 0, 0, 0, 1}, "a minute ago"},
        {at(2022y / 12 / 31, 23h + 50min), at(2023y / 1 / 1, 10min), {0, 0, 0, 0, 20}, "20 minutes ago"},
        {at(2023y / 5 / 1), at(2023y / 5 / 1, 119min), {0, 0, 0, 1, 59}, "an hour ago"},
        {at(2023y / 5 / 1), at(2023y / 5 / 1, 23h), {0, 0, 0, 23, 0}, "23 hours ago"},
        {at(2023y / 2 / 28), at(2023y / 3 / 1), {0, 0, 1, 0, 0}, "a day ago"},
        {at(2023y / 3 / 1), at(2023y / 3 / 31), {0, 0, 30, 0, 0}, "30 days ago"},
        {at(2023y / 1 / 31), at(2023y / 2 / 28), {0, 1, 0, 0, 0}, "a month ago"},
        {at(2024y / 1 / 31), at(2024y / 2 / 28), {0, 0, 28, 0, 0}, "28 days ago"},
        {at(2023y / 1 / 31), at(2023y / 3 / 1), {0, 1, 1, 0, 0}, "a month ago"},
        {at(2023y / 5 / 1, 1h), at(2024y / 5 / 1), {0, 11, 29, 23, 0}, "11 months ago"},
        {at(2024y / 2 / 29), at(2025y / 2 / 28), {1, 0, 0, 0, 0}, "a year ago"},
        {at(2020y / 2 / 29), at(2023y / 3 / 29), {3, 1, 1, 0, 0}, "3 years ago"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(DateTimeSpan::CompareDates(c.From, c.To), c.Span) << c.Text;
        EXPECT_EQ(TimeTillNow(timestampOf(c.From), &_localization, [&] { return timestampOf(c.To); }), c.Text);
        // Swaps the two moments, so that To lies ahead of the present; the wording is the same as
        // for the past. It also passes a local time instead of a timestamp.
        EXPECT_EQ(TimeTillNow(c.To, &_localization, [&] { return timestampOf(c.From); }), c.Text);
    }
    // Reads the real clock. 150 seconds are two and a half minutes, which leaves almost 30 seconds
    // before the text would change to three.
    EXPECT_EQ(TimeTillNow(std::time(nullptr) - 150, &_localization), "2 minutes ago");
    _localization.SetLanguage("de");
    EXPECT_EQ(TimeTillNow(std::time(nullptr) - 150, &_localization), "vor 2 Minuten");
    // Values that cannot be a date give midnight of 1 January 1970. 1e12 seconds lead to about the
    // year 33,658, beyond the 32,767 that a chrono year can hold.
    for (const double noDate : {1e12, -1e300, std::nan("")})
        EXPECT_TRUE(DateFromTimestamp(noDate) == at(1970y / 1 / 1));
}

}  // namespace

}  // namespace Tessane
