/*
 * Checks which server address NetworkSettings hands out. The first test gives it servers and a
 * function that names the chosen one. The others go through a settings file, which UseSettingsFile
 * writes before it starts a new application with port 9000. An address that cannot be found comes
 * back as an empty optional and not as an exception.
 */
#include "framework/net/connection/NetworkSettings.h"

#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using testing::ElementsAre;

class NetworkSettingsTest : public FrameworkTest {
protected:
    // In place of the game's own file.
    void UseSettingsFile(std::string_view json) {
        _content.Write("Tessane/ConnectionSettings.json", json);
        ApplicationOptions options = TestOptions(_data);
        options.ExtraContent = {_content.Path()};
        options.ServerPort = 9000;
        // Replaces the running application, so the file and the options must be ready before this
        // line.
        _application.emplace(options);
        Root().AddChild("App").Add<TestInitializer>();
        _console.IgnoreWhile([] { return false; });  // this framework's problems come by the console alone
    }

    TemporaryFolder _content;
};

TEST_F(NetworkSettingsTest, AChosenServerCountsFromTheResetOnButNeverInProduction) {
    const auto servers = std::make_shared<ConnectionSettings>();
    servers->Servers = {{"prod", "ws://prod/", "http://prod/"}, {"dev", "ws://dev/", "http://dev/"}};
    std::optional<std::string> chosen;
    // The function captures by reference and sees later changes of chosen, but they count only
    // once Reset has asked again.
    NetworkSettings settings(servers, [&] { return chosen; });

    chosen = "dev";
    EXPECT_EQ(settings.GetWebSocketsUrl(), "ws://prod/");
    settings.Reset();
    EXPECT_EQ(settings.GetHttpUrl(), DeviceInfo::IsProdBuild ? "http://prod/" : "http://dev/");
    if (DeviceInfo::IsProdBuild) return;

    // An empty name is still a choice: it does not fall back to "prod" but matches no server.
    chosen = "";
    settings.Reset();
    EXPECT_EQ(settings.GetWebSocketsUrl(), std::nullopt);
    EXPECT_THAT(Problems(), ElementsAre("unknown server type  when getting server config"));
}

TEST_F(NetworkSettingsTest, ThePortReplacesThatOfEveryAddress) {
    // A port is replaced or added, and a missing final slash is put in. The colons inside an IPv6
    // address and the ":1" in a path are not taken for a port, and a text without a scheme stays
    // as it is.
    const std::pair<std::string, std::string> cases[] = {{"ws://127.0.0.1:8081/", "ws://127.0.0.1:9000/"},
                                                         {"wss://host/a:1?b", "wss://host:9000/a:1?b"},
                                                         {"ws://[::1]", "ws://[::1]:9000/"},
                                                         {"ws://[::1]:1/", "ws://[::1]:9000/"},
                                                         {"no address", "no address"}};
    for (const auto& [given, expected] : cases) {
        UseSettingsFile(R"({"Servers": [{"Type": "prod", "WebService": ")" + given + R"(", "Http": "http://host/"}]})");
        const NetworkSettings settings(ConnectionSettings::Get());
        EXPECT_EQ(settings.GetWebSocketsUrl(), expected);
        EXPECT_EQ(settings.GetHttpUrl(), "http://host:9000/");
    }
}

TEST_F(NetworkSettingsTest, WithoutAReadableFileThereIsNoAddress) {
    UseSettingsFile("{ broken");
    EXPECT_EQ(NetworkSettings(ConnectionSettings::Get()).GetWebSocketsUrl(), std::nullopt);
    Step();
    EXPECT_THAT(Problems(), testing::Contains(
                                testing::HasSubstr("cannot get ConnectionSettings from: Tessane/ConnectionSettings")));
}

}  // namespace
}  // namespace Tessane
