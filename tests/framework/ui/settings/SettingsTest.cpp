/*
 * Checks when a persistent setting is written, what it gives for text it cannot read, and how a
 * device's memory maps to a quality.
 */
#include "framework/ui/settings/DeviceMemoryProfile.h"
#include "framework/ui/settings/PersistentSetting.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using testing::ElementsAre, testing::HasSubstr;
using UiSettingsTest = FrameworkTest;

TEST_F(UiSettingsTest, APersistentSettingIsWrittenOnlyWhenItChangesAndOutlivesTheRun) {
    PersistentSetting<bool> hints("hints", true);
    // Setting the value it already has, here the default, must leave no key behind.
    hints.Set(true);
    EXPECT_FALSE(Preferences::Current().Has("tessane_utils_hints"));
    hints.Set(false);
    EXPECT_EQ(Preferences::Current().GetString("tessane_utils_hints"), R"({"Value":false})");
    PersistentSetting<std::string>("motto", "").Set("say \"yes\"");

    Restart();
    EXPECT_FALSE(PersistentSetting<bool>("hints", true).Value());
    EXPECT_EQ(PersistentSetting<std::string>("motto", "").Value(), "say \"yes\"");
}

TEST_F(UiSettingsTest, AnUnreadablePersistentSettingGivesItsDefault) {
    // Covers text that is no object, lacks the value, breaks off or holds the wrong type. Each
    // gives the default and exactly one problem that names the key.
    for (const char* stored : {"", "3", "{}", R"({"Value":)", R"({"Value":"many"})", R"({"Value":[1]})"}) {
        Preferences::Current().SetString("tessane_utils_level", stored);
        EXPECT_EQ(PersistentSetting<int>("level", 7).Value(), 7) << stored;
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr("tessane_utils_level"))) << stored;
    }
}

// Megabytes round up to whole gigabytes: 1024 is one and gives 50, 1025 counts as two and gives
// 75, and from 2049 on it is 100.
TEST_F(UiSettingsTest, ABegunGigabyteCountsForTheQuality) {
    const std::pair<int, int> cases[] = {{0, 50}, {1024, 50}, {1025, 75}, {2048, 75}, {2049, 100}, {65536, 100}};
    for (const auto& [megabytes, quality] : cases) {
        Core().DeviceInfo.SetPhysicalMemoryMB(megabytes);
        EXPECT_EQ(static_cast<int>(DeviceMemoryProfile::DeviceMemoryQuality()), quality) << megabytes;
    }
}

}  // namespace
}  // namespace Tessane
