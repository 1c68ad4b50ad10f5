/*
 * Checks where texts and the player's country come from and what is shown when a source fails.
 * LocalizationTest looks up tags in a Localization of its own, with the server's strings filled in
 * above the game's tables. OwnContentTest starts the application with files written for the test,
 * and IpStackLocaleTest builds on it to run the client several times over a moving clock. The
 * stored country passes from run to run, so the order of the runs matters there.
 */
#include "client/shell/start/Localization.h"

#include "client/shell/start/IpStackLocale.h"
#include "engine/base/Files.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "tests/support/framework/EnvironmentVariable.h"
#include "tests/support/game/GameTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// The service is registered by a pointer to the member, so the fixture owns the texts that the
// game's code finds.
class LocalizationTest : public GameTest {
protected:
    LocalizationTest() {
        _texts.Initialize(Core().Logger);
        Core().AddService<ILocalization>(&_texts);
    }
    Localization _texts;
};

// The places are, in order: the server's text in the player's language, the game's in that
// language, the server's English and the game's English. T_HOUR in "de" gives "1 Stunde", because
// the game's German goes before the server's English; in "it" it gives "server hour". An empty
// text counts as missing, so T_YEAR falls through to the game's table. The case of the language
// code does not matter, and no language means English.
TEST_F(LocalizationTest, TakesTheFirstTextOfFourPlaces) {
    EXPECT_EQ(_texts.Translate("T_DAY"), "1 day");
    Fill(R"({"static_clientstrings": {"T_DAY": {"en": "server day", "de": "Servertag"},
             "T_HOUR": {"en": "server hour"}, "T_YEAR": {"en": "", "de": ""}}})");
    const struct {
        const char *Language, *Tag, *Expected;
    } cases[] = {{"DE", "T_DAY", "Servertag"}, {"de", "T_HOUR", "1 Stunde"}, {"it", "T_HOUR", "server hour"},
                 {"it", "T_YEAR", "1 year"},   {"de", "T_YEAR", "1 Jahr"},   {"", "T_MONTH", "1 month"}};
    for (const auto& c : cases) {
        LocalData().PreferredLanguage.Set(c.Language);
        EXPECT_EQ(_texts.Translate(c.Tag), c.Expected) << c.Language;
    }
}

TEST_F(LocalizationTest, ShowsWhatItCannotTranslateOrFillAsItStands) {
    Fill(R"({"static_clientstrings": {"T_TWO": {"en": "{0} of {1}"}}})");
    EXPECT_EQ(_texts.Translate("T_TWO", 5, "six"), "5 of six");
    // With too few values the pattern stays whole and is not half filled. It is not among the
    // reported problems below either.
    EXPECT_EQ(_texts.Translate("T_TWO", 5), "{0} of {1}");
    EXPECT_EQ(_texts.Translate("T_UNKNOWN"), "T_UNKNOWN");
    EXPECT_FALSE(_texts.TryTranslate(""));
    EXPECT_THAT(Problems(), ElementsAre("[LOCALIZATION] There is no translation for tag: T_UNKNOWN",
                                        "[LOCALIZATION] No translation tag set"));
    _texts.SetTestMode(true);
    EXPECT_EQ(_texts.Translate("T_UNKNOWN"), "###");
}

// Only a tag in double braces is replaced. Of three braces the inner two belong to the tag, so
// "{{{T_DAY}}}" becomes "{1 day}". An empty tag, one with a space or one that is not closed stays
// as written. A tag without a translation, or without the service, leaves its bare name.
TEST_F(LocalizationTest, ReplacesTheServersTags) {
    const std::pair<const char*, const char*> cases[] = {
        {"{{T_DAY}}, {{T_HOUR}}{{T_DAY}}!", "1 day, 1 hour1 day!"},
        {"{{{T_DAY}}}", "{1 day}"},
        {"{{}} {{T DAY}} {T_DAY} {{T_DAY} {{T_DAY", "{{}} {{T DAY}} {T_DAY} {{T_DAY} {{T_DAY"},
        {"{{X}}{{Y}}", "XY"},  // anybody may write that into the chat: no reader reports it
        {"", ""}};
    for (const auto& [message, expected] : cases) EXPECT_EQ(Localization::ReplaceServerTags(message), expected);
    Core().RemoveService<ILocalization>();
    EXPECT_EQ(Localization::ReplaceServerTags("a {{SERVER-1}}"), "a SERVER-1");
}

// Files of the test's own stand before the game's.
class OwnContentTest : public FrameworkTest {
protected:
    // The file has to be there before the application starts. Calling this again replaces the
    // application but keeps the same data folder, so what one run has stored is there for the
    // next.
    void StartWith(const std::string& file, const std::string& text) {
        SaveFileSafely(_content.Path() / file, text, _content.Path());
        ApplicationOptions options = TestOptions(_data);
        options.ExtraContent = {_content.Path()};
        _application.emplace(options);
        Start(&AddInitializer<TestInitializer>);
    }
    TemporaryFolder _content;
};

TEST_F(OwnContentTest, ABrokenTableLeavesTagsForTexts) {
    StartWith("vl_translations.json", "{ \"T_DAY\": ");
    EXPECT_EQ(Localization().Translate("T_DAY"), "T_DAY");
    EXPECT_THAT(Problems(), ElementsAre("Serialized translations are null!"));
}

class IpStackLocaleTest : public OwnContentTest {
protected:
    // Another run, so many days later. Tells the country at its start and, if it asks, after the answer.
    std::string RunAfter(int days, std::string_view key, int expirationDays = 7) {
        // One second more than whole days, so that the run does not fall exactly on the limit.
        _clock->Advance(days * TimeFormatter::SECONDS_PER_DAY + 1);
        StartWith(
            "Tessane/IpStackSettings.json",
            fmt::format(R"({{"IsEnabled": true, "AccessKey": "{}", "ExpirationDays": {}, "Endpoint": "{}check"}})", key,
                        expirationDays, _server.HttpUrl()));
        TakeLog();
        const IpStackLocale locale;
        std::string countries = locale.CountryCode().value_or("");
        // Without a request there is no second country, so "DE" alone means that the stored code
        // was used, and "DE DE" that the client has asked.
        if (WasLogged("sending geo loc request")) {
            EXPECT_TRUE(StepUntil([this] { return WasLogged("raw data") || WasLogged("cannot download data"); }));
            countries += " " + locale.CountryCode().value_or("");
        }
        // The key must not appear in the log of any run, whether it is right or wrong.
        EXPECT_THAT(Log(), Each(Not(HasSubstr(std::string(key)))));
        return countries;
    }
    bool WasLogged(const char* text) const { return testing::Value(Log(), Contains(HasSubstr(text))); }
    bool IsAnythingUnderWay() override { return true; }

    const EnvironmentVariable _deviceLocale{"LC_ALL", "fr_FR.UTF-8"};
    Server::LocalServer _server{{}};
    const std::string _key = Server::LoadWorldSettings().GeoAccessKey;
};

// The device says FR and the service says DE. The code fetched in the second run is still used
// after 6 days, as it lasts 7. After 2 more days it is 8 days old, but an expiration of 0 means
// that it stays. The next run counts 7 days again and so asks, and a failed answer keeps DE. The
// last two runs show that a good answer begins a new term: 6 days later there is no question.
TEST_F(IpStackLocaleTest, KeepsTheCountryAndAsksAgainWhenItHasExpired) {
    EXPECT_EQ(RunAfter(0, "wrong-key"), "FR FR");
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot find country code in data")));
    EXPECT_EQ(RunAfter(0, _key), "FR DE");
    EXPECT_EQ(RunAfter(6, _key), "DE");
    EXPECT_EQ(RunAfter(2, _key, 0), "DE") << "it never expires";
    EXPECT_EQ(RunAfter(0, "wrong-key"), "DE DE") << "an expired code is better than none";
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot find country code in data")));
    EXPECT_EQ(RunAfter(0, _key), "DE DE");
    EXPECT_EQ(RunAfter(6, _key), "DE");
}

}  // namespace
}  // namespace Velmora
