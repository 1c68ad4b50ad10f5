#pragma once
#include "game/runtime/actions/Actions.h"

#include <optional>

namespace Velmora {

// What the client asks of the server itself: static data, texts, addresses, maintenance, the console.
class ServerActions final : public Actions {
public:
    using Actions::Actions;

    // Asks which static data the server has, and goes on with DownloadStaticDataInternal.
    void DownloadStaticData(Callback<> onFinished);
    // Downloads the static data, unless the root has the version that the server named last, and then runs the hook
    // before login. If the download is refused, `onFinished` never runs.
    void DownloadStaticDataInternal(Callback<> onFinished);
    // The hook must call what it is given, at once or later: start, reload and restore all wait for that.
    void SetBeforeUserLogs(Callback<Callback<>> hook) { _beforeUserLogs = std::move(hook); }

    // Both call back, whatever the verdict is.
    void BackgroundRestore(Callback<> onFinished);  // tells the server how far each battle is known
    void GetClientStrings(std::string_view language, Callback<Verdict> onFinish);

    void GetServerCommands();  // and adds them to the developer console
    void ExecuteServerCommand(std::string_view command, Callback<Verdict> onFinish = {});

    std::optional<std::string> GetServerUrl() const;          // for HTTP
    std::optional<std::string> GetGraphicsServerUrl() const;  // comes with the static data
    void DownloadGraphics(std::string_view platform, int quality, Callback<Verdict> onFinished);  // the list of files

    // Restarts the game unless a maintenance that was known still goes on. Does nothing while the server is down.
    void CheckForMaintenance();

    void VoidMessage();  // only asks for the player's news
    void CheckLatestVersion(Callback<Verdict> onFinish);
    void SendAppsFlyerData(std::string_view appsflyerId, Callback<Verdict> onFinish);

private:
    void AfterStaticData(const Callback<>& onFinished);

    Callback<Callback<>> _beforeUserLogs;
};

}  // namespace Velmora
