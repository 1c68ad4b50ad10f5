/*
 * Turns raw bytes into UTF-8 text, and numbers and byte counts into short text for display. The
 * mark at the start of the bytes decides how they are read: UTF-16 and UTF-32 go through iconv,
 * all else passes as it is, and a stream's text is then mended by StringValidator. Amounts too
 * large to be written out are divided by the largest unit they reach, taken from a table.
 */
#include "framework/core/utils/StringUtils.h"

#include "framework/core/utils/FloatExtensions.h"
#include "framework/core/utils/Magnitude.h"
#include "framework/core/utils/StringValidator.h"

#include <algorithm>
#include <fmt/format.h>
#include <iconv.h>
#include <istream>
#include <iterator>
#include <locale>
#include <span>

namespace Tessane::StringUtils {

namespace {

using namespace std::string_view_literals;

constexpr std::string_view ReplacementCharacter = "\uFFFD";
constexpr std::string_view Utf8Mark = "\uFEFF";

struct WideEncoding {
    std::string_view Mark;  // one unit long
    const char* Name;
};

// The longer marks first: that of UTF-32LE begins like that of UTF-16LE.
constexpr WideEncoding WideEncodings[] = {{"\xFF\xFE\0\0"sv, "UTF-32LE"},
                                          {"\0\0\xFE\xFF"sv, "UTF-32BE"},
                                          {"\xFF\xFE"sv, "UTF-16LE"},
                                          {"\xFE\xFF"sv, "UTF-16BE"}};

std::string ToUtf8(std::string bytes, const WideEncoding& encoding, std::string_view replacement) {
    const iconv_t converter = iconv_open("UTF-8", encoding.Name);
    if (converter == iconv_t(-1)) throw std::system_error(errno, std::generic_category(), encoding.Name);

    std::string text(bytes.size() * 2, '\0');  // no unit grows to more than twice its size
    // With a fixed byte order in its name, iconv would read the mark as a character, so it is
    // skipped here.
    char* from = bytes.data() + encoding.Mark.size();
    char* to = text.data();
    std::size_t left = bytes.size() - encoding.Mark.size(), room = text.size();
    // iconv stops at what it cannot read, with all four variables moved up to that point. One unit
    // is replaced there, and the loop goes on behind it.
    while (iconv(converter, &from, &left, &to, &room) == std::size_t(-1)) {
        if (replacement.empty()) break;
        // A text cut short can end in less than a unit: three bytes of UTF-16 behind the mark
        // leave one.
        const std::size_t faulty = std::min(left, encoding.Mark.size());
        from += faulty;
        left -= faulty;
        to = std::ranges::copy(replacement, to).out;
        room -= replacement.size();
    }
    // Closed before the throw, which would leak it. Bytes are left over only when the loop broke
    // off for want of a replacement.
    iconv_close(converter);
    if (left > 0) throw std::system_error(EILSEQ, std::generic_category(), encoding.Name);
    text.resize(to - text.data());
    return text;
}

struct Unit {
    std::uint64_t Size;
    const char* Symbol;
};

// The largest first, in both tables: LargestUnitIn takes the first that fits.
constexpr Unit NumberUnits[] = {{1'000'000'000, "G"}, {1'000'000, "M"}, {1000, "k"}};
constexpr Unit ByteUnits[] = {{1ull << 40, " TB"}, {1 << 30, " GB"}, {1 << 20, " MB"}, {1 << 10, "kB"}};

// The value must reach the smallest one.
Unit LargestUnitIn(std::int64_t value, std::span<const Unit> units) {
    return *std::ranges::find_if(units, [&](const Unit& unit) { return unit.Size <= Magnitude(value); });
}

}  // namespace

std::string DecodeByMark(std::string bytes, std::string_view replacement) {
    for (const WideEncoding& encoding : WideEncodings)
        if (bytes.starts_with(encoding.Mark)) return ToUtf8(std::move(bytes), encoding, replacement);
    if (bytes.starts_with(Utf8Mark)) bytes.erase(0, Utf8Mark.size());
    return bytes;
}

std::string StreamToString(std::istream& stream) {
    const std::string bytes(std::istreambuf_iterator<char>(stream), {});
    return StringValidator::GetUTF8OnlyString(DecodeByMark(bytes, ReplacementCharacter), ReplacementCharacter);
}

std::string FormatLongNumber(std::int64_t number, bool forceSign) {
    std::string digits = std::to_string(Magnitude(number));
    // From the right, so that the places still to come do not shift: "1234567" becomes "1234 567"
    // at 4, then "1 234 567" at 1.
    for (auto group = std::ssize(digits) - 3; group > 0; group -= 3) digits.insert(group, " ");
    return (number < 0 ? "-" : forceSign ? "+" : "") + digits;
}

char LocalDecimalPoint() {
    // Looked up once; a later change of the locale goes unnoticed.
    static const char point = [] {
        try {
            return std::use_facet<std::numpunct<char>>(std::locale("")).decimal_point();
        } catch (const std::runtime_error&) {
            return '.';
        }
    }();
    return point;
}

std::string FormatBigNumberWithSymbols(std::int64_t value, char decimalPoint) {
    if (Magnitude(value) <= 9999) return FormatLongNumber(value);
    const Unit unit = LargestUnitIn(value, NumberUnits);
    // In whole numbers: 10.2 * 100 as a double lies just below 1020.
    const std::uint64_t hundredths = Magnitude(value) / (unit.Size / 100);
    // 12345 gives 12345 / 10 = 1234 hundredths: "12" here, then ".3" and "4", so "12.34k".
    std::string text = fmt::format("{}{}", value < 0 ? "-" : "", hundredths / 100);
    // 1005 hundredths need the zero: ".0" here and "5" below. Whole amounts get no point at all.
    if (hundredths % 100 != 0) text += fmt::format("{}{}", decimalPoint, hundredths / 10 % 10);
    if (hundredths % 10 != 0) text += std::to_string(hundredths % 10);
    return text + unit.Symbol;
}

std::string BytesToHumanReadable(std::int64_t value, int roundDigits) {
    // Smaller values reach no unit, and LargestUnitIn needs one that fits.
    if (Magnitude(value) <= 1023) return std::to_string(value);
    const Unit unit = LargestUnitIn(value, ByteUnits);
    return FloatExtensions::Round(static_cast<float>(value) / static_cast<float>(unit.Size), roundDigits) + unit.Symbol;
}

}  // namespace Tessane::StringUtils
