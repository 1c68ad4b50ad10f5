/*
 * Checks text handling: splitting, filling formats, repairing UTF-8, decoding streams, and writing
 * numbers for people. Most tests are tables of an input and its text, run through one call in a
 * loop. Many rows stand at an edge where the output changes its shape, such as the next unit, a
 * tie in rounding or the smallest 64-bit number, whose positive counterpart does not fit the type.
 */
#include "framework/core/utils/FloatExtensions.h"
#include "framework/core/utils/RomanNumerals.h"
#include "framework/core/utils/StringExtensions.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/core/utils/StringValidator.h"

#include <gmock/gmock.h>
#include <sstream>

namespace Tessane {

using namespace std::string_view_literals;
using testing::ElementsAre;

// A plain literal turned into a view ends at its first zero character. Texts with one inside need
// the sv suffix.
template <class Input>
using Cases = std::initializer_list<std::pair<Input, std::string_view>>;

TEST(StringExtensions, SplitsAtEveryKindOfLineEnd) {
    // "\r\n" is one line end, but "\n\r" is two, with an empty line between them. An end at the
    // very end adds an empty line, whereas an empty text has no lines at all.
    EXPECT_THAT(StringExtensions::SplitByNewLine("a\r\n\r\nb"), ElementsAre("a", "", "b"));
    EXPECT_THAT(StringExtensions::SplitByNewLine("a\n\rb\r"), ElementsAre("a", "", "b", ""));
    EXPECT_THAT(StringExtensions::SplitByNewLine(""), ElementsAre());
}

TEST(StringExtensions, PutsAnUnderscoreBeforeEachCapital) {
    EXPECT_EQ(StringExtensions::ToUnderscore("BattleMoveMessage"), "battle_move_message");
    EXPECT_EQ(StringExtensions::ToUnderscore("ABCDef2"), "a_b_c_def2");
}

TEST(StringExtensions, FillsPlaces) {
    // Place 1 is filled with the text "{0}", which must stay as it is: filled-in text is not
    // searched again. Widths count characters, not bytes, so "é" in width 3 gets two blanks, in
    // front or, with -3, behind. Text longer than its width is not cut.
    const Cases<const char*> cases = {{"", ""},
                                      {"{1}{0} {1}", "{0}é {0}"},
                                      {"{0:N2}%", "é%"},
                                      {"{{{0}}} {{1}}", "{é} {1}"},
                                      {"[{0,3}|{0,-3:x}|{1,2}]", "[  é|é  |{0}]"}};
    for (const auto& [format, expected] : cases)
        EXPECT_EQ(StringExtensions::SafeFormat(format, {"é", "{0}"}), expected);
}

TEST(StringExtensions, TellsWhenAFormatCannotBeFilled) {
    // There is one argument, so place 1 is already out of range. The very long numbers must be
    // refused without overflowing or padding to a huge width.
    for (const char* format : {"{1}", "{", "a}", "{0", "{}", "{name}", "{-1}", "{ 0}", "{0,}", "{0,999999999}",
                               "{0:{0}", "{99999999999999999999}"})
        EXPECT_FALSE(StringExtensions::TryFormat(format, {"a"})) << format;

    // The safe variant fails with a text that carries the reason, the stack, the format and the
    // arguments, so it can be shown or logged like any other.
    const std::string text = StringExtensions::SafeFormat("{2}", {"a", "b"});
    EXPECT_THAT(text, testing::StartsWith("FormatError => "));
    EXPECT_THAT(text, testing::HasSubstr("\n\nstacktrace:"));
    EXPECT_THAT(text, testing::EndsWith("\n\n msg:{2} args:a,b"));
}

TEST(StringValidator, ReplacesEachInvalidSequenceOnce) {
    // A broken sequence gives one bar for its whole length: three bytes of a surrogate give one,
    // while two stray bytes give two.
    const Cases<std::string_view> cases = {
        {"zé€\U0001FB00\0z"sv, "zé€\U0001FB00\0z"sv},
        {"x\xED\xA0\x80y", "x|y"},  // a lone surrogate
        {"x\x80\xFFy", "x||y"},
        {"\xE2\x82é\xF0\x9F", "|é|"},  // cut short
        {"\xC0\xAF", "|"},             // longer than it need be
        {"\xF4\x90\x80\x80", "|"},     // past the last character
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(StringValidator::GetUTF8OnlyString(text), expected);
}

TEST(StringUtils, ReadsTheRestOfAStreamByItsByteOrderMark) {
    // Without a mark the bytes count as UTF-8. FF FE 00 00 begins like the UTF-16 mark FF FE, so
    // the longer one has to be tried first. In the big-endian UTF-16 row, half a surrogate pair
    // and the odd last byte each become U+FFFD.
    const Cases<std::string_view> cases = {
        {"", ""},
        {"é\xFF", "é\uFFFD"},
        {"\xEF\xBB\xBFz", "z"},
        {"\xFF\xFEz\0\x3D\xD8\x00\xDE"sv, "z\U0001F600"},
        {"\xFE\xFF\xD8\x3D\x20\xAC!"sv, "\uFFFD€\uFFFD"},
        {"\xFF\xFE\0\0z\0\0\0"sv, "z"},
        {"\0\0\xFE\xFF\0\0\0z"sv, "z"},
    };
    for (const auto& [bytes, expected] : cases) {
        std::istringstream stream("read" + std::string(bytes));
        // The stream stands behind "read", so the mark must be looked for at the current position,
        // not at the beginning.
        stream.seekg(4);
        EXPECT_EQ(StringUtils::StreamToString(stream), expected);
    }
}

TEST(StringUtils, GroupsDigits) {
    // -123 shows that no gap may follow the sign.
    const Cases<std::int64_t> cases = {
        {0, "0"}, {-123, "-123"}, {-1234, "-1 234"}, {123456, "123 456"}, {INT64_MIN, "-9 223 372 036 854 775 808"}};
    for (const auto& [number, expected] : cases) EXPECT_EQ(StringUtils::FormatLongNumber(number), expected);
    // The flag asks for a plus sign, which 0 gets as well.
    EXPECT_EQ(StringUtils::FormatLongNumber(0, true), "+0");
    EXPECT_EQ(StringUtils::FormatLongNumber(-1, true), "-1");
}

TEST(StringUtils, ShortensBigNumbersWithoutRoundingUp) {
    // Shortening starts at 10000. Two decimals are kept and the rest is cut, so 999999 stays
    // 999.99k and does not turn into 1000k. Zeros at the end go, and G is the largest unit.
    const Cases<std::int64_t> cases = {{-9999, "-9 999"},
                                       {10000, "10k"},
                                       {10050, "10.05k"},
                                       {10200, "10.2k"},
                                       {12349, "12.34k"},
                                       {999999, "999.99k"},
                                       {1000000, "1M"},
                                       {1150000, "1.15M"},
                                       {999999999, "999.99M"},
                                       {-2500000000, "-2.5G"},
                                       {INT64_MIN, "-9223372036.85G"}};
    for (const auto& [value, expected] : cases)
        EXPECT_EQ(StringUtils::FormatBigNumberWithSymbols(value, '.'), expected);
    EXPECT_EQ(StringUtils::FormatBigNumberWithSymbols(12345, ','), "12,34k");
    // No separator is given, so either one is accepted.
    EXPECT_THAT(StringUtils::FormatBigNumberWithSymbols(12345), testing::AnyOf("12.34k", "12,34k"));
}

TEST(StringUtils, NamesSizes) {
    // The unit is chosen before rounding: 1048575 is one byte short of a megabyte, so it is
    // 1023.999 kB and is written as 1024kB.
    const Cases<std::int64_t> cases = {
        {1023, "1023"},    {1024, "1kB"},     {-1536, "-1.5kB"},   {1048575, "1024kB"},
        {5242880, "5 MB"}, {1 << 30, "1 GB"}, {1ll << 40, "1 TB"}, {INT64_MIN, "-8388608 TB"}};
    for (const auto& [value, expected] : cases) EXPECT_EQ(StringUtils::BytesToHumanReadable(value, 1), expected);
}

TEST(FloatExtensions, RoundsTiesToEven) {
    // These halves are exact in binary, so they are real ties: 1.25 gives 1.2 and -1.375 gives
    // -1.38. A result of zero loses its minus sign.
    const std::tuple<float, int, const char*> cases[] = {{2.5f, 0, "2"},    {3.5f, 0, "4"},   {0.5f, 0, "0"},
                                                         {1.25f, 1, "1.2"}, {10, 2, "10"},    {100000, 0, "100000"},
                                                         {-0.01f, 1, "0"},  {0.1f, 3, "0.1"}, {-1.375f, 2, "-1.38"}};
    for (const auto& [value, decimals, expected] : cases) EXPECT_EQ(FloatExtensions::Round(value, decimals), expected);
}

TEST(RomanNumerals, WritesNumbers) {
    // Zero has no numeral and gives an empty text. From 4000 on, M is simply repeated.
    const Cases<std::uint32_t> cases = {{0, ""},           {4, "IV"},         {14, "XIV"},         {444, "CDXLIV"},
                                        {1666, "MDCLXVI"}, {1994, "MCMXCIV"}, {3999, "MMMCMXCIX"}, {4001, "MMMMI"}};
    for (const auto& [number, expected] : cases) EXPECT_EQ(RomanNumerals::ToRoman(number), expected);
}

}  // namespace Tessane
