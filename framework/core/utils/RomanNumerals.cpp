#include "framework/core/utils/RomanNumerals.h"

namespace Tessane::RomanNumerals {

namespace {

struct Rule {
    std::uint32_t N;
    const char* Symbol;
};

constexpr Rule Rules[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
                          {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};

}  // namespace

std::string ToRoman(std::uint32_t number) {
    std::string text;
    for (const Rule& rule : Rules)
        for (; number >= rule.N; number -= rule.N) text += rule.Symbol;
    return text;
}

}  // namespace Tessane::RomanNumerals
