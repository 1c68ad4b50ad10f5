/*
 * Holds the conversions that need no template: trimming, reading a date-time and writing a value
 * as text. ParseDateTime drives a small reader that remembers any misfit, so the result is judged
 * once, at the end. The overloads that take a Type call the function behind it.
 */
#include "framework/core/utils/Converter.h"

#include <fmt/format.h>

namespace Tessane::Converter {

namespace {

using namespace std::chrono;

// Reads a date-time from left to right. After a piece that does not fit it goes on, and WasReadWhole answers false.
class DateTimeReader {
public:
    explicit DateTimeReader(std::string_view text) : _rest(text) {}

    // Takes one character if it is among `oneOf`, which is a set and not a word. At the end of the
    // text nothing is found, so the answer is false.
    bool Skip(std::string_view oneOf) {
        if (_rest.find_first_of(oneOf) != 0) return false;
        _rest.remove_prefix(1);
        return true;
    }
    void Expect(std::string_view oneOf) { _fits &= Skip(oneOf); }

    // Wants exactly `digits` digits: "7" for two of them stops early and does not fit, nor does
    // "24" where 23 is the largest.
    unsigned Number(int digits, unsigned largest) {
        unsigned number = 0;
        for (; digits > 0; --digits) {
            // A copy from before Skip, which removes the digit from _rest.
            const std::string_view digit = _rest;
            if (!Skip(Digits)) break;
            number = number * 10 + (digit.front() - '0');
        }
        _fits &= digits == 0 && number <= largest;
        return number;
    }
    void SkipFraction() {
        if (!Skip(".")) return;
        // A point needs at least one digit behind it. The fraction is checked but dropped: 30.9
        // seconds count as 30.
        Expect(Digits);
        while (Skip(Digits)) continue;
    }
    minutes HoursAndMinutes() {
        const hours wholeHours(Number(2, 23));
        Expect(":");
        return wholeHours + minutes(Number(2, 59));
    }

    bool WasReadWhole() const { return _fits && _rest.empty(); }

private:
    static constexpr std::string_view Digits = "0123456789";
    std::string_view _rest;
    bool _fits = true;
};

struct TextForm {
    using Text = std::optional<std::string>;
    Text operator()(std::monostate) const { return std::nullopt; }
    Text operator()(bool flag) const { return flag ? "True" : "False"; }
    Text operator()(const auto& numberOrText) const { return fmt::format("{}", numberOrText); }
    Text operator()(DateTime moment) const {
        // Rounds down, so a moment before 1970 also gets a time of day that is not negative.
        const auto midnight = floor<days>(moment);
        const year_month_day date(midnight);
        const hh_mm_ss time(moment - midnight);
        return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}Z", int(date.year()), unsigned(date.month()),
                           unsigned(date.day()), time.hours().count(), time.minutes().count(), time.seconds().count());
    }
};

}  // namespace

std::string_view Trim(std::string_view text) {
    // The range from tab to carriage return also holds line feed, vertical tab and form feed.
    const auto isSpace = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
    while (!text.empty() && isSpace(text.front())) text.remove_prefix(1);
    while (!text.empty() && isSpace(text.back())) text.remove_suffix(1);
    return text;
}

std::optional<DateTime> ParseDateTime(std::string_view text) {
    DateTimeReader reader(text);
    const year inYear(static_cast<int>(reader.Number(4, 9999)));
    reader.Expect("-");
    const month inMonth(reader.Number(2, 12));
    reader.Expect("-");
    // Lets 30 February pass for now; date.ok() turns it down below.
    const year_month_day date(inYear, inMonth, day(reader.Number(2, 31)));

    seconds time{};
    if (reader.Skip("T ")) {
        time = reader.HoursAndMinutes();
        if (reader.Skip(":")) time += seconds(reader.Number(2, 59));
        reader.SkipFraction();
        // The text gives local time, so an offset ahead of UTC is taken off: "T14:05+02:00" is
        // 12:05 UTC. The time may become negative, and "2024-03-09T01:00+02:00" then falls on 8
        // March at 23:00.
        if (reader.Skip("+"))
            time -= reader.HoursAndMinutes();
        else if (reader.Skip("-"))
            time += reader.HoursAndMinutes();
        else
            reader.Skip("Z");
    }
    // Has to come before sys_days, which gives a meaningful day only for a valid date.
    if (!reader.WasReadWhole() || !date.ok()) return std::nullopt;
    return sys_days(date) + time;
}

std::optional<std::string> ToText(const LooseValue& data) { return std::visit(TextForm(), data); }

std::optional<LooseValue> TryConvert(const LooseValue& data, Type type) { return type ? type(data) : std::nullopt; }

LooseValue ConvertToObject(const LooseValue& data, Type type) { return TryConvert(data, type).value_or(LooseValue()); }

}  // namespace Tessane::Converter
