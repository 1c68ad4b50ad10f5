/*
 * Feeds loose values of many kinds to the converter and compares what comes out for each target
 * type. Most tests are tables that Check walks through; a row with Nothing on the right is a
 * conversion that has to fail. Rows next to each other often lie on either side of a limit.
 */
#include "framework/core/utils/Converter.h"

#include <gmock/gmock.h>

namespace Tessane {
namespace {

using namespace std::chrono;
using Converter::TypeOf;

enum class Kind { None, Value = 4, Other };
// The converter learns the names from this text. An entry without a number follows the one before
// it, so Other is 5.
constexpr std::string_view NamesOf(Kind) { return "None Value=4 Other"; }

const LooseValue Nothing;
const DateTime Midnight = sys_days(2024y / 3 / 9);

struct Case {
    LooseValue Data, Expected;
};

void Check(Converter::Type type, std::initializer_list<Case> cases) {
    // An empty value converts to no type, so the tables need no row for it.
    EXPECT_FALSE(Converter::TryConvert(Nothing, type));
    for (const auto& [data, expected] : cases) {
        const LooseValue result = Converter::ConvertToObject(data, type);
        EXPECT_TRUE(result == expected) << Converter::ToText(data).value() << " gave "
                                        << Converter::ToText(result).value_or("nothing");
    }
}

}  // namespace

// clang-format off
TEST(Converter, GivesWholeNumbersThatFit) {
    // Halves go to the even neighbour, 2.5 to 2 and 3.5 to 4. The range counts after rounding:
    // 2147483647.4 still fits, with .5 it does not.
    Check(TypeOf<int>, {
        {" 42\t", 42}, {"+7", 7}, {"-7", -7}, {"2147483647", INT32_MAX}, {"2147483648", Nothing},
        {"", Nothing}, {"abc", Nothing}, {"1.5", Nothing}, {"4 2", Nothing}, {"+-7", Nothing}, {"0x10", Nothing},
        {2.5, 2}, {3.5, 4}, {-2.5, -2}, {2.6, 3}, {2147483647.4, INT32_MAX}, {2147483647.5, Nothing},
        {NAN, Nothing}, {INFINITY, Nothing}, {true, 1}, {false, 0}, {INT64_MAX, Nothing}, {Midnight, Nothing}});
    Check(TypeOf<std::uint8_t>, {{255, 255ul}, {256, Nothing}, {-1, Nothing}, {"-1", Nothing}, {-0.4, 0ul}});
    // 9007199254740993 is 2^53 + 1, which a double cannot hold, so text must not take the way
    // through one.
    Check(TypeOf<std::int64_t>, {{0x1p63, Nothing}, {-0x1p63, INT64_MIN}, {UINT64_MAX, Nothing},
                                 {"9007199254740993", 9007199254740993}});
    Check(TypeOf<std::uint64_t>, {{0x1p64, Nothing}, {0x1p63, 1ul << 63}, {"18446744073709551615", UINT64_MAX}});
}

TEST(Converter, GivesDecimalNumbersAndFlags) {
    Check(TypeOf<float>, {{"1.5", 1.5}, {" -2e3 ", -2000.0}, {"1,5", Nothing}, {"1.5f", Nothing}, {7, 7.0},
                          {true, 1.0}, {1e300, Nothing}, {"1e300", Nothing}});
    Check(TypeOf<bool>, {{"TRUE", true}, {" false ", false}, {"1", Nothing}, {-3, true}, {0, false}, {0.1, true}});
}

TEST(Converter, GivesEnumerationsByNameOrNumber) {
    // Numbers without a name, such as 9, are accepted, but fractions are refused here instead of
    // rounded.
    Check(TypeOf<Kind>, {{"value", 4}, {" OTHER", 5}, {"5", 5}, {9, 9}, {4.0, 4}, {4.5, Nothing}, {"", Nothing},
                         {"val", Nothing}, {true, Nothing}, {INT64_MAX, Nothing}});
}

TEST(Converter, GivesTextsAndDateTimes) {
    Check(TypeOf<std::string>, {{7, "7"}, {1.5, "1.5"}, {100000.0, "100000"}, {true, "True"}, {" a ", " a "},
                                {Midnight + 14h + 5min + 30s, "2024-03-09T14:05:30Z"}});
    // Offsets are taken off: 20:30 at -03:30 is midnight of the next day in UTC. The last number
    // is Midnight in seconds, yet numbers are no dates.
    Check(TypeOf<DateTime>, {
        {Midnight, Midnight}, {"2024-03-09", Midnight}, {"2024-03-09 14:05", Midnight + 14h + 5min},
        {"2024-03-09T00:00:30.25Z", Midnight + 30s}, {"2024-03-09T02:00:00+02:00", Midnight},
        {"2024-03-08T20:30-03:30", Midnight}, {"2023-02-29", Nothing}, {"2024-03-09T24:00", Nothing},
        {"2024-03-09x", Nothing}, {"2024-03", Nothing}, {"", Nothing}, {1709942400, Nothing}});
}
// clang-format on

TEST(Converter, AFailureIsTheDefaultOrNothing) {
    EXPECT_EQ(Converter::ConvertToObject<int>("abc"), 0);
    EXPECT_EQ(Converter::ConvertToObject<Kind>("other"), Kind::Other);
    EXPECT_FALSE(Converter::TryConvert("7", nullptr));
}

}  // namespace Tessane
