/*
 * Gathers the developer commands for texts, chat, display, diagnostics and the player in one set
 * without a prefix, so the names in the table are complete. The functions keep no state of their
 * own: they fetch services, local data or scene objects at each call. Where such a thing may be
 * absent, they skip the work or answer with a text, false or an empty optional.
 */
#include "client/battle/messages/GuildMasterHomeMessageConfig.h"
#include "client/battle/messages/HomeMessages.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/start/Localization.h"
#include "client/shell/widgets/CameraClearColorChanger.h"
#include "devtools/console/CommandSet.h"
#include "devtools/errors/ErrorLoggerInitializer.h"
#include "devtools/scene/RemoteInspectorInitializer.h"
#include "engine/base/Console.h"
#include "engine/base/ParseColor.h"
#include "engine/content/Template.h"
#include "engine/platform/Application.h"
#include "engine/scene/Scene.h"
#include "framework/ui/layout/SafeAreaManager.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"
#include "services/reports/AppsFlyerService.h"
#include "services/tracking/IAppTracking.h"

#include <fmt/ranges.h>

namespace Velmora {

namespace {

// ---- Texts

void SetTextsTestMode(bool enabled) {
    // The test mode belongs to the Localization class and not to the interface. Another
    // implementation makes the cast null and is passed over, but the event below is still raised.
    if (auto* texts = dynamic_cast<Localization*>(GameServices::TryGetService<ILocalization>().Get()))
        texts->SetTestMode(enabled);
    GameServices::Rise(LocalizationChangedEvent{"###"});
}

void SetLanguage(const std::string& lang) {
    if (const auto localData = GameServices::LocalData()) localData->PreferredLanguage.Set(lang);
}

std::string ReplaceServerTags(const std::string& input) { return Localization::ReplaceServerTags(input); }

// ---- The chat

void SetReadMark(std::int64_t guildId, std::uint64_t timestampNano) {
    const auto localData = GameServices::LocalData();
    if (!localData) return;
    // The marks are copied, changed and put back as a whole through Set, so those of other guilds
    // stay as they were.
    ChatReadMarks marks = localData->ChatLastReadMessages.Get();
    marks[guildId] = timestampNano;
    localData->ChatLastReadMessages.Set(marks);
}

// Clearing sets the mark to 0 and doesn't remove the entry. An omitted guild counts as id 0, as it
// does in SetReadMessages.
void ClearReadMessages(std::optional<int> guildId) { SetReadMark(guildId.value_or(0), 0); }

bool SetReadMessages(int count, std::optional<int> guildId) {
    // Zero is handled apart, because the index count - 1 below would fall before the first
    // message.
    if (count == 0) {
        ClearReadMessages(guildId);
        return true;
    }
    const auto root = GameServices::Data();
    if (!root) return false;
    const auto messages = root->Chat.GetAll({.OtherGuildId = guildId.value_or(0)});
    // Refuses a negative count and one beyond the messages there are.
    if (count < 0 || std::ssize(messages) < count) return false;
    // The mark is the timestamp of the message at place count: 3 takes messages[2].
    SetReadMark(guildId.value_or(0), messages[count - 1]->Id.TimestampNano);
    return true;
}

// ---- What is seen

void SetTargetFrameRate(int fps) { Application::Current().TargetFrameRate = fps; }

std::string ShowPanel(const std::string& panelType) {
    const PanelType type = Converter::FromText<PanelType>(panelType).value_or(PanelType::None);
    // The text must be the panel's exact name or a number. A spelling that the converter takes but
    // that differs from the name is refused, and so is None in either form.
    const bool isAsWritten = NameOf(type) == panelType || Converter::FromText<int>(panelType);
    if (type == PanelType::None || !isAsWritten) return "panel not found: " + panelType;
    PanelsManager::Show(type);
    return "showing panel: " + panelType;
}

std::optional<std::string> SetClearColor(const std::string& rgb) {
    const std::optional<Color> color = ParseColor(rgb);
    if (!color) return "not a colour: " + rgb;
    const auto changer = Scene::Current().FindFirst<CameraClearColorChanger>();
    // A wrong colour is answered with a text, but a scene without a changer gives no answer.
    if (!changer) return std::nullopt;
    changer->Setup(*color);
    std::string digits;
    // Each share becomes two hexadecimal digits: 0.5 * 255 is 127.5, which rounds to 128 and gives
    // "80". Red, green, blue and alpha make eight digits for shares from 0 to 1.
    for (const float share : {color->R, color->G, color->B, color->A})
        digits += fmt::format("{:02X}", std::lround(share * 255));
    return digits;
}

void ShowRenderTest() {
    // The safe area is switched off before the test is loaded, and this command doesn't switch it
    // on again.
    if (const auto safeArea = SafeAreaManager::Get()) safeArea->Object().SetActive(false);
    Scene::Current().Load(Template::Load("DevTools/HeroesRenderTest"));
}

// Both callers pass a fixed key, so repeating a command addresses the same bubble again.
void ShowBubble(const std::string& key, std::shared_ptr<HomeMessageConfig> config) {
    if (const auto bubbles = GameServices::TryGetService<HomeMessages>()) bubbles->AddOrUpdate(key, std::move(config));
}

void ShowSkirmishBubble() {
    const auto root = GameServices::Data();
    const auto config = std::make_shared<GuildMasterHomeMessageConfig>();
    config->Msg = "You finally made it!\nGrab energy boost for ongoing Skirmish!";
    config->ShowGuildMaster = config->ShowSeasonPassBanner = config->ShowClaimButton = config->DisableOnButton = true;
    config->RewardType = HomeMessageReward::Energy;
    // Without game data the bubble still appears, with a reward of 0.
    config->RewardAmount = root ? root->Setup.SkirmishEnergy.Value : 0;
    config->OnButtonClicked = [] { Services::Log().Info("clickeddddddd"); };
    // The end is counted from the current timestamp, so each call sets a fresh one.
    config->EndTimestamp = GameServices::GetCurrentTimestamp() + 60;
    ShowBubble("skirmish_energy", config);
}

void ShowTutorialBubble(const std::string& text) {
    const auto config = std::make_shared<GuildMasterHomeMessageConfig>();
    config->Msg = text;
    // This bubble gets no end timestamp; it is set to be disabled when a panel closes.
    config->Animate = config->ShowGuildMaster = config->ShowBackpack = config->DisableOnPanelClose = true;
    ShowBubble("tutorial", config);
}

// ---- Diagnostics

std::string ListServices() {
    if (!Services::Initialized()) return "null";
    std::vector<std::string> names;
    // Empty references are skipped, as typeid would throw on a dereferenced null pointer. Applied
    // to the object, it names the service's own class and not Owner.
    for (const Ref<Owner>& service : Services::Core()->GetAllCustomServices())
        if (const Owner* owner = service.Get()) names.push_back(ShortNameOf(typeid(*owner)));
    return fmt::format("{}", fmt::join(names, "\n"));
}

std::optional<std::string> TrackingStatus() {
    const auto tracking = GameServices::TryGetService<IAppTracking>();
    return tracking ? std::optional(NameOf(tracking->Status())) : std::nullopt;
}

std::string DescribeDevice() {
    return fmt::format("platform: {}prod: {}", Services::Core()->DeviceInfo.PlatformName,
                       TrueOrFalse(DeviceInfo::IsProdBuild));
}

std::string DescribeDeepLinks() {
    // From a copy: reading a link marks it as seen, and the game would no longer send it.
    const auto peek = [](DeepLink link) { return link.DeepLinkData(); };
    const auto service = GameServices::TryGetService<AppsFlyerService>();
    return fmt::format("Deep links:\nAppsFlyer deferred: {}\nAppsFlyer direct: {}",
                       service ? peek(service->DeferredDeepLink) : "", service ? peek(service->DirectDeepLink) : "");
}

void StartInspector() {
    if (const auto inspector = Scene::Current().FindFirst<RemoteInspectorInitializer>()) inspector->Initialize();
}

void TestError(const std::string& message) { Console::Error(message); }

// The shell doesn't catch it, so it reaches the caller of Shell::Execute. That makes it a test of
// how errors are handled beyond the console.
void TestException() { throw std::runtime_error("test exception"); }

std::optional<bool> SetSendErrors(bool sendingEnabled) {
    const auto errorLogger = Scene::Current().FindFirst<ErrorLoggerInitializer>();
    if (!errorLogger) return std::nullopt;
    errorLogger->SetSendErrors(sendingEnabled);
    // Answers with the value read back from the logger, not with the argument.
    return errorLogger->SendErrors();
}

// ---- The player

std::string Token(std::optional<std::string> token) {
    const auto localData = GameServices::LocalData();
    if (!localData) return "missing local data";
    // An omitted or empty token only reads. A given one is stored first, so the answer is the
    // token now in the local data.
    if (token && !token->empty()) localData->Token.Set(*token);
    return localData->Token.Get();
}

void ForceInit() {
    const auto forceInit = std::make_shared<Bridge::ForceInit>();
    // The value is set before the event is raised, so that listeners find it filled.
    forceInit->Set(1);
    GameServices::Rise(forceInit);
}

void ClearPassCooldown() {
    if (const auto localData = GameServices::LocalData()) localData->SeasonPassNoEnergyPopupCooldownTs.Set(0);
}

// The names in braces follow the order of the function's parameters, so a change to one needs a
// change to the other. "token" must stay Private: otherwise the shell would log its answer and
// write the typed token to the history file.
CommandSet DevCommands() {
    return {"",
            {{"localization.test", &SetTextsTestMode, {"enabled"}},
             {"localization.lang", &SetLanguage, {"lang"}},
             {"localization.device", &LocalDataManager::GetDefaultLanguage},
             {"localization.server_match", &ReplaceServerTags, {"input"}},
             {"chat.clear-read-msg", &ClearReadMessages, {"guildId"}},
             {"chat.set-read-msg", &SetReadMessages, {"count", "guildId"}},
             {"fps.target", &SetTargetFrameRate, {"fps"}},
             {"panel", &ShowPanel, {"panelType"}},
             {"camera.clear-color", &SetClearColor, {"rgb"}},
             {"render-test", &ShowRenderTest},
             {"test.msg.skirmish", &ShowSkirmishBubble},
             {"test.msg.tutorial", &ShowTutorialBubble, {"text"}},
             {"services", &ListServices},
             {"apptracking", &TrackingStatus},
             {"devinfo", &DescribeDevice},
             {"deep-links", &DescribeDeepLinks},
             {"remote-inspector.start", &StartInspector},
             {"test.error", &TestError, {"message"}},
             {"test.exception", &TestException},
             {"error.send", &SetSendErrors, {"sendingEnabled"}},
             {"token", &Token, {"token"}, Private},
             {"force_init", &ForceInit},
             {"passcd.clear", &ClearPassCooldown}}};
}

// The anonymous namespace keeps this name apart from the same one in the other command files.
const RegisteredCommands registered{&DevCommands};

}  // namespace
}  // namespace Velmora
