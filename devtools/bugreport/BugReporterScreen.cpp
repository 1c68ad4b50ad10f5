/*
 * Runs the bug report form from opening to sending. Activating the object leads to OnEnable, which
 * collects the logs, takes a picture while the form is hidden and lets ShowContent reveal the
 * form. OnClickSend checks the input and hands the report to BugReporter, and OnSent either closes
 * the form or shows the failure. Initialize must have set the data provider before that, since
 * both the picture's size and the report depend on it.
 */
#include "devtools/bugreport/BugReporterScreen.h"

#include "devtools/bugreport/BugReporterInitializer.h"
#include "engine/canvas/RawImage.h"
#include "engine/content/Registered.h"
#include "engine/input/InputField.h"
#include "engine/platform/Preferences.h"
#include "framework/core/ServiceLocator.h"

#include <fmt/format.h>

namespace Velmora {

static const Registered<BugReporterScreen> registered{{"Open", &BugReporterScreen::Open},
                                                      {"OnClickSend", &BugReporterScreen::OnClickSend},
                                                      {"OnClickCancel", &BugReporterScreen::OnClickCancel}};

namespace {

const std::string NameKey = "TESSANE_bug_reporter_name";
constexpr float ScreenshotSize = 200;  // of its shorter side

}  // namespace

void BugReporterScreen::Initialize(Ref<BugReporterInitializer> dataProvider) {
    if (!DevTools::Enabled) return SetEnabled(false);
    _dataProvider = std::move(dataProvider);
    Clear();
}

void BugReporterScreen::OnWake() {
    // If Initialize came first, the form is only emptied. Otherwise the component is switched off
    // and its object hidden.
    if (_dataProvider) return Clear();
    SetEnabled(false);
    Object().SetActive(false);
}

// The content is hidden one frame before the picture is taken, so that the form does not cover the
// game in it. The stored picture is removed first: if the new one fails, the report then goes
// without any instead of with an old one.
void BugReporterScreen::OnEnable() {
    _logs = _bugReporter.CollectLogs();
    _content->SetActive(false);
    Clear();
    _bugReporter.RemoveScreenshot();
    Run(AfterFrames(1, [this] { _bugReporter.TakeScreenshot(LateUntilDisabled(&BugReporterScreen::ShowContent)); }));
    _name->SetText(Preferences::Current().GetString(NameKey));
    _sending->SetActive(false);
}

// The name and the sending sign are left alone here; OnEnable sets both itself.
void BugReporterScreen::Clear() {
    _title->SetText("");
    _description->SetText("");
    _screenshot->Texture = nullptr;
    _nameRequired->SetActive(false);
    _titleRequired->SetActive(false);
    _notSent->SetActive(false);
}

// A missing picture does not stop the form from opening; it then just shows none.
void BugReporterScreen::ShowContent(Sprite screenshot) {
    if (screenshot) {
        const Vector2 size = screenshot->Size();
        const bool isPortrait = _dataProvider->GetScreenshotType() == ScreenshotType::Portrait;
        // Both sides are scaled by the same factor, which keeps the proportions. A portrait
        // picture of 1000 by 2000 gets the factor 0.2 and is shown as 200 by 400.
        _screenshot->Object().SetSize(size * (ScreenshotSize / (isPortrait ? size.X : size.Y)));
    }
    _screenshot->Texture = std::move(screenshot);
    // The content has to be active before a field in it gets the focus. That is the name if none
    // was remembered, else the title.
    _content->SetActive(true);
    (_name->Text().empty() ? _name : _title)->ActivateInputField();
}

void BugReporterScreen::OnClickSend() {
    const bool lacksName = _name->Text().empty(), lacksTitle = _title->Text().empty();
    _nameRequired->SetActive(lacksName);
    // Only one hint shows at a time: a missing title is not mentioned until the name is there.
    _titleRequired->SetActive(!lacksName && lacksTitle);
    if (lacksName) return Services::Log().Info("NAME REQUIRED");
    // The name is remembered before the title is checked, so it is kept even if this attempt stops
    // there.
    Preferences::Current().SetString(NameKey, _name->Text());
    if (lacksTitle) return Services::Log().Info("TITLE REQUIRED");

    _notSent->SetActive(false);
    _sending->SetActive(true);
    _bugReporter.SendBugReport(_dataProvider->ServerUrl(), {_logs, _name->Text(), _title->Text(), BuildDescription()},
                               LateUntilDisabled(&BugReporterScreen::OnSent));
}

std::string BugReporterScreen::BuildDescription() const {
    const ServiceLocator& core = *Services::Core();
    std::string text = fmt::format("user name: {}\nversion: {}\ndevice: {}\nos: {}\n", _name->Text(), core.GameVersion,
                                   core.DeviceInfo.Model, core.DeviceInfo.PlatformName);
    // The pairs come from a map and so appear in the order of their keys, before the tester's own
    // text.
    for (const auto& [key, value] : _dataProvider->GetBugData()) text += fmt::format("{}: {}\n", key, value);
    return text + fmt::format("description:\n{}\n", _description->Text());
}

// After a failure the form stays as it is, and can be sent again.
void BugReporterScreen::OnSent(bool hasArrived) {
    _sending->SetActive(false);
    _notSent->SetActive(!hasArrived);
    if (!hasArrived) return;
    // The logs are dropped only after success, since another attempt after a failure sends the
    // same ones.
    _logs.clear();
    Services::Log().Info("Bug report sent.");
    OnClickCancel();
}

void BugReporterScreen::OnClickCancel() {
    Clear();
    Object().SetActive(false);
}

}  // namespace Velmora
