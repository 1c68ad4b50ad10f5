/*
 * Prepares the client's static data, resumes after a pause, and passes console, version and
 * maintenance requests to the server. The static data path always ends in AfterStaticData, whether
 * the data was fresh or has just been downloaded, and a failed download leaves it for a later
 * retry. Several answers are read from the root rather than from the callback's arguments, so the
 * order of reading and clearing there matters.
 */
#include "game/runtime/actions/ServerActions.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/Root.h"
#include "game/runtime/DeveloperConsole.h"
#include "game/runtime/Game.h"
#include "game/runtime/GameStates.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/messages/PlayerMessages.h"
#include "game/runtime/messages/ServerMessages.h"

namespace Velmora {

namespace {

// Flattens the battles into pairs of id and message id. Battle 12 with message 340 and battle 15
// with message 7 give "12,340,15,7", and an empty log gives an empty text.
std::string BattleMessageIds(const Bridge::BattleLog& battles) {
    std::string text;
    for (const auto& battle : battles.GetAllBattles()) {
        if (!text.empty()) text += ',';
        text += std::to_string(battle->Id) + ',' + std::to_string(battle->MessageId.Value);
    }
    return text;
}

}  // namespace

void ServerActions::DownloadStaticData(Callback<> onFinished) {
    // The timestamp is judged in the callback of this message, not at the time of the call.
    Send(Messages::NoopMessage(), Late([this, onFinished] { DownloadStaticDataInternal(onFinished); }));
}

void ServerActions::DownloadStaticDataInternal(Callback<> onFinished) {
    if (!Data().StaticDataTimestamp.IsUpdateRequired()) {
        _logger.Info("static data download: skipping, data is up to date");
        return AfterStaticData(onFinished);
    }

    _logger.Info("static data download: need update");
    RiseGameState<GameStateStaticDataDownloading>();
    Send(Messages::GetStaticDataMessage(LocalData().Token.Get(), LocalData().PreferredLanguage.Get()),
         Late([this, onFinished](bool success) {
             if (!success) {
                 _logger.Error("downloading static data failed");
                 return _game.RetryLater();
             }
             // Marked before going on, so whatever `onFinished` starts already sees the data as up
             // to date.
             Data().StaticDataTimestamp.MarkDownloaded();
             AfterStaticData(onFinished);
         }));
}

void ServerActions::AfterStaticData(const Callback<>& onFinished) {
    // A live hook takes over `onFinished` and has to call it itself. The state below is raised in
    // either case, perhaps before the hook has done so.
    if (_beforeUserLogs.IsLive())  // a hook whose owner is gone would never go on
        _beforeUserLogs(onFinished);
    else
        onFinished();
    RiseGameState<GameStateStaticDataDownloaded>();
}

void ServerActions::BackgroundRestore(Callback<> onFinished) {
    const Messages::BackgroundRestoreMessage resume(BattleMessageIds(Data().BattleLog));
    _game.WholeWorld.ExpectFrom(resume.Id(), /*namesAllBattles=*/false);  // only those that have changed or are gone
    Send(resume, Late([this, onFinished] {
             // The losses are told before `onFinished` lets the caller go on.
             _gameplay.TellOfLosses();
             onFinished();
         }));
}

void ServerActions::GetClientStrings(std::string_view language, Callback<Verdict> onFinish) {
    Send(Messages::GetClientStringsMessage(language), std::move(onFinish));
}

void ServerActions::GetServerCommands() {
    Messages::PlayerConsoleMessage help("help");
    help.IsAskedAnew = true;
    Send(std::move(help), Late([this] {
             Bridge::Console& console = Data().Console;
             // The creator is optional. Without one the flag below is still set, so the login does
             // not ask for the list again. The response must be read here, before it is cleared.
             if (const auto creator = Services::Core()->TryGetService<ICommandsCreator>())
                 creator->AddServerCommands(_game, console.Response.Value);
             if (console.Present()) console.ClearResponse();  // or the list would be printed as an answer
             _game.ConnectConsoleOutput();
             _gameplay.ServerCommandsAdded = true;
         }));
}

void ServerActions::ExecuteServerCommand(std::string_view command, Callback<Verdict> onFinish) {
    Send(Messages::PlayerConsoleMessage(command), std::move(onFinish));
}

std::optional<std::string> ServerActions::GetServerUrl() const {
    return _game.NetworkClient.NetworkSettings().GetHttpUrl();
}

std::optional<std::string> ServerActions::GetGraphicsServerUrl() const {
    const auto& url = Data().Setup.AssetsUrl;
    // Empty until the setup has brought an address, so callers must handle its absence.
    return url.Present() ? std::optional(url.Value) : std::nullopt;
}

void ServerActions::DownloadGraphics(std::string_view platform, int quality, Callback<Verdict> onFinished) {
    Send(Messages::GetFilesInfoMessage(platform, quality), std::move(onFinished));
}

void ServerActions::CheckForMaintenance() {
    Model::MaintenanceOn& maintenance = Data().MaintenanceOn;
    // A server already known to be down is not asked.
    if (maintenance.IsServerDown) return;

    const bool wasKnown = maintenance.Present();
    if (wasKnown) maintenance.Set(0);  // the answer is silent about a maintenance that is over
    Send(Messages::CheckForMaintenanceMessage(), Late([this, wasKnown] {
             // The value was set to 0 before sending, so above 0 it can only come from since then,
             // and the maintenance goes on. Otherwise the game restarts, also when no maintenance
             // was known before.
             if (wasKnown && Data().MaintenanceOn.Value > 0)
                 Services::Log().Info("maintenance still in progress");
             else
                 _game.Restart();
         }));
}

void ServerActions::VoidMessage() { Send(Messages::PlayerVoidMessage()); }

void ServerActions::CheckLatestVersion(Callback<Verdict> onFinish) {
    Send(Messages::CheckLatestVersion(), std::move(onFinish));
}

void ServerActions::SendAppsFlyerData(std::string_view appsflyerId, Callback<Verdict> onFinish) {
    Send(Messages::PlayerSendAppsFlyerDataMessage(appsflyerId), std::move(onFinish));
}

}  // namespace Velmora
