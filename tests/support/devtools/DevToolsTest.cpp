#include "tests/support/devtools/DevToolsTest.h"

#include "devtools/Diagnostics.h"
#include "engine/text/Label.h"

namespace Velmora {

namespace {

void SetDeveloperBuild(bool isDeveloperBuild) {
    DevTools::Enabled = isDeveloperBuild;
    DeviceInfo::IsProdBuild = !isDeveloperBuild;
}

}  // namespace

DevToolsTest::DevToolsTest(std::string product)
    : ShellTest(product),
      _host({.Clock = [clock = _clock] { return clock->GetUnixTimeSeconds(); },
             .AdvancesByItself = false,
             .World = Server::LoadWorldSettings(product),
             .DataFolder = _hostData.Path()}) {
    _serverPort = _host.Port();
    DevToolsTest::StartAgain();
}

DevToolsTest::~DevToolsTest() {
    _application.reset();
    SetDeveloperBuild(DEVELOPER_BUILD);
}

void DevToolsTest::StartAgain() {
    ShellTest::StartAgain();
    LoadDiagnostics();
}

void DevToolsTest::BecomeProductionBuild() {
    _application.reset();
    SetDeveloperBuild(false);
    StartAgain();
}

std::vector<std::string> DevToolsTest::Enter(const std::string& line) {
    const std::size_t before = ConsoleLines().size();
    Type(line);
    PressKey(Key::Enter);
    Settle();
    const std::vector<std::string> lines = ConsoleLines();
    EXPECT_EQ(lines.at(before), line);
    return {lines.begin() + before + 1, lines.end()};
}

std::vector<std::string> DevToolsTest::ConsoleLines() {
    std::vector<std::string> lines;
    for (const Ref<Label>& label : Find("Console/Rows")->GetAll<Label>()) lines.push_back(label->Text());
    return lines;
}

std::string DevToolsTest::AwaitReport(const std::string& name) {
    const auto file = ReportFolder(name) / "report.json";
    return StepUntil([&] { return exists(file); }, 20) ? ReadWholeFile(file).value() : "";
}

std::filesystem::path DevToolsTest::ReportFolder(const std::string& name) const {
    return _hostData.Path() / "localserver/reports" / name;
}

}  // namespace Velmora
