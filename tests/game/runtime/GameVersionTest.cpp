/*
 * Pins the game's version as text and as numbers, and checks how version texts are parsed and
 * ordered.
 */
#include "game/runtime/GameVersion.h"

#include <gmock/gmock.h>

namespace Velmora {

TEST(GameVersion, HasFourNumbers) {
    EXPECT_EQ(GameVersion::VersionString(), "1.0.1.180");
    EXPECT_THAT(GameVersion::Version().Numbers, testing::ElementsAre(1, 0, 1, 180));
}

TEST(GameVersion, ComparesNumberByNumberAndAMissingOneIsLowest) {
    // Lowest first, each compared with its neighbour; 1.10 after 1.2 shows that numbers are
    // compared, not characters.
    const char* rising[] = {"0.9.9.999", "1.0", "1.0.0", "1.0.1", "1.0.1.0", "1.0.1.99", "1.0.1.180", "1.2", "1.10"};
    for (std::size_t i = 1; i < std::size(rising); ++i)
        EXPECT_LT(VersionNumber::Parse(rising[i - 1]).value(), VersionNumber::Parse(rising[i]).value()) << rising[i];
}

TEST(GameVersion, RefusesWhatIsNoVersion) {
    // Covers too few and too many numbers, empty ones, a sign, a letter and a value beyond 32
    // bits.
    for (const char* text : {"", "1", "1.", ".1", "1..2", "1.-1", "1.2b", "1.2.3.4.5", "1.99999999999"})
        EXPECT_FALSE(VersionNumber::Parse(text)) << text;
}

}  // namespace Velmora
