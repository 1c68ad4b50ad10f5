#include "framework/core/device/DeviceInfo.h"

#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "tests/support/engine/EngineTest.h"
#include "tests/support/framework/EnvironmentVariable.h"
#include "tests/support/framework/RecordingLogger.h"

namespace Tessane {
namespace {

class DeviceInfoTest : public EngineTest {
protected:
    RecordingLogger _log;
};

TEST_F(DeviceInfoTest, OnlyDeveloperModeForcesTheMemorySize) {
    Device::Current().MemoryMB = 4096;
    DeviceInfo developer(_log, true);
    EXPECT_EQ(developer.PhysicalMemoryMB(), 4096);
    developer.SetDefaultRamAmount(0);
    EXPECT_EQ(developer.PhysicalMemoryMB(), 1);
    developer.SetDefaultRamAmount(512);
    developer.SetPhysicalMemoryMB(64);
    developer.ResetRam();
    EXPECT_EQ(developer.PhysicalMemoryMB(), 512);

    DeviceInfo player(_log, false);
    player.SetDefaultRamAmount(100);
    EXPECT_EQ(player.PhysicalMemoryMB(), 4096);

    _application.emplace(TestOptions(_data));
    EXPECT_EQ(Preferences::Current().GetInt("tessane_force_memory"), 512);
    EXPECT_EQ(DeviceInfo(_log, true).PhysicalMemoryMB(), 512);
}

TEST_F(DeviceInfoTest, TheLocaleIsReplacedButNeverByNothing) {
    DeviceInfo info(_log, false);
    info.SetLocaleProvider(std::make_shared<FakeLocale>());
    info.SetLocaleProvider(nullptr);
    EXPECT_EQ(info.Locale().ToString(),
              "country code: PL\nlanguage code: pl\ntime zone name: (GMT+01:00) Local Time\n");
    EXPECT_THAT(_log.TakeLines(), testing::ElementsAre("Warning: cannot set null locale"));
    EXPECT_EQ(info.PlatformName, "android");
}

TEST(DeviceLocaleTest, LanguageAndCountryComeFromTheEnvironment) {
    const struct {
        const char *All, *Messages, *Lang, *Language, *Country;
    } cases[] = {{"", "", "pl_PL.UTF-8", "pl", "PL"}, {"", "de_AT@euro", "pl_PL", "de", "AT"},
                 {"eo", "de_AT", "pl_PL", "eo", ""},  {"C.UTF-8", "", "pl_PL", "", ""},
                 {"", "", "POSIX", "", ""},           {"", "", "", "", ""}};
    for (const auto& c : cases) {
        const EnvironmentVariable all("LC_ALL", c.All), messages("LC_MESSAGES", c.Messages), lang("LANG", c.Lang);
        const DeviceLocale locale;
        EXPECT_EQ(locale.LanguageCode(), c.Language);
        EXPECT_EQ(locale.CountryCode(), c.Country);
    }
}

TEST(DeviceLocaleTest, TheTimeZoneIsNamedByItsOffsetWithoutDaylightSaving) {
    const std::pair<const char*, std::string> cases[] = {{"UTC0", "+00:00"},
                                                         {"CET-1CEST,M3.5.0,M10.5.0", "+01:00"},
                                                         {"AEST-10AEDT,M10.1.0,M4.1.0", "+10:00"},
                                                         {"VET4:30", "-04:30"},
                                                         {"ODD0:01:30", "-00:01"}};
    for (const auto& [rule, offset] : cases) {
        const EnvironmentVariable zone("TZ", rule);
        EXPECT_EQ(DeviceLocale().TimeZoneName(), "(GMT" + offset + ") Local Time");
    }
    const EnvironmentVariable zone("TZ", "VET4:30");
    EXPECT_EQ(DeviceLocale(std::make_unique<IOSLocale>()).ToString(),
              "country code: \nlanguage code: \ntime zone name: VET\n");
}

}  // namespace
}  // namespace Tessane
