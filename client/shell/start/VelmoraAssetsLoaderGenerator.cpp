/*
 * Keeps a list of graphics files for each quality and answers lookups from the one for this
 * device. Before a login, DownloadAndContinue waits until the list keeper is idle, asks it for an
 * update if one is due, and lets the login go on afterwards. The lists themselves arrive through
 * DownloadQualityGraphicsList, whose answer TakeList copies both for the keeper and for the
 * lookups. A recreated connection drops the update together with the waiting login.
 */
#include "client/shell/start/VelmoraAssetsLoaderGenerator.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/runtime/GameVersion.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

#include <fmt/format.h>

namespace Velmora {

static const Registered<VelmoraAssetsLoaderGenerator> registered;

namespace {

// Sent to the server with each request for a list, on other platforms as "unknown".
constexpr std::string_view PlatformName = DeviceInfo::Platform == Platform::IOS       ? "Ios"
                                          : DeviceInfo::Platform == Platform::Android ? "Android"
                                                                                      : "unknown";

using GameServices::TryGetService;

}  // namespace

void VelmoraAssetsLoaderGenerator::OnWake() {
    // The hook is set only here, so Gameplay must be registered before this component wakes.
    if (const auto game = TryGetService<Gameplay>())
        game->ServerActions.SetBeforeUserLogs(Late(&VelmoraAssetsLoaderGenerator::DownloadAndContinue));
    // A new timestamp during play refreshes the lists as well; no login waits then, so no callback
    // is passed.
    Listen<Bridge::AssetsTimestamp>([this] { UpdateGraphicsListIfRequired(); });
    Listen<WebSocketClientRecreateEventData>(&VelmoraAssetsLoaderGenerator::AbandonUpdate);
}

std::optional<AssetInfo> VelmoraAssetsLoaderGenerator::Convert(std::uint64_t fileId, bool) const {
    const auto& files = DeviceFiles();
    const auto file = std::ranges::find(files, fileId, &FileData::Id);
    return file == files.end() ? std::nullopt : std::optional(AssetInfo(file->Id, file->Name));
}

// An unknown short name gives a default AssetInfo, where the lookup by id gives nullopt; callers
// have to tell the two apart.
AssetInfo VelmoraAssetsLoaderGenerator::Convert(const std::string& shortName) const {
    const auto& files = DeviceFiles();
    const auto file = std::ranges::find(files, shortName, &FileData::ShortName);
    return file == files.end() ? AssetInfo() : AssetInfo(file->Id, file->Name);
}

const std::vector<VelmoraAssetsLoaderGenerator::FileData>& VelmoraAssetsLoaderGenerator::DeviceFiles() const {
    // Static because the function returns a reference, which must outlive the call.
    static const std::vector<FileData> none;
    if (const auto list = _files.find(GetQuality()); list != _files.end()) return list->second;
    // Logged only while no list of any quality is there. If just this device's quality is missing,
    // the lookups find nothing without a word.
    if (_files.empty()) {
        const auto* keeper = GraphicFilesHelper();
        Services::Log().Info(fmt::format("empty assets list\nlocal ts: {}\nserver ts: {}",
                                         keeper ? std::to_string(keeper->LocalUpdateTimestamp()) : "",
                                         keeper ? std::to_string(keeper->RemoteUpdateTimestamp()) : ""));
    }
    return none;
}

std::string VelmoraAssetsLoaderGenerator::StreamingAssetsInstalledVersion() const {
    const auto localData = TryGetService<LocalDataManager>();
    return localData ? localData->StreamingAssetsInstalledVersion.Get() : "";
}

void VelmoraAssetsLoaderGenerator::SetStreamingAssetsInstalledVersion(const std::string& version) {
    if (const auto localData = TryGetService<LocalDataManager>())
        localData->StreamingAssetsInstalledVersion.Set(version);
}

std::string VelmoraAssetsLoaderGenerator::GetAssetsServerUrl() const {
    const auto game = TryGetService<Gameplay>();
    return game ? game->ServerActions.GetGraphicsServerUrl().value_or("") : "";
}

std::int64_t VelmoraAssetsLoaderGenerator::GetFilesUpdatedTimestamp() const {
    const auto provider = TryGetService<DataProvider>();
    return provider ? provider->Data->AssetsTimestamp.Value : 0;
}

std::string VelmoraAssetsLoaderGenerator::GameVersion() const { return Velmora::GameVersion::VersionString(); }

void VelmoraAssetsLoaderGenerator::DownloadQualityGraphicsList(DeviceGraphicsQuality quality,
                                                               Tessane::GraphicFilesHelper::ListCallback onDownloaded) {
    const auto game = TryGetService<Gameplay>();
    if (!game) return;
    game->ServerActions.DownloadGraphics(PlatformName, static_cast<int>(quality),
                                         Late([this, quality, onDownloaded](bool success) {
                                             // Set before onDownloaded, which may finish the
                                             // update and so run the continuation in
                                             // ContinueWithList that reads it. TakeList likewise
                                             // has filled _files before onDownloaded is entered.
                                             _isListRefused = !success;
                                             onDownloaded(success ? std::optional(TakeList(quality)) : std::nullopt);
                                         }));
}

GraphicFilesHelper::FileList VelmoraAssetsLoaderGenerator::TakeList(DeviceGraphicsQuality quality) {
    // This one field receives the answer whatever quality was asked for, so it is copied as soon
    // as the download succeeds and filed under the quality that the request carried.
    const Bridge::GraphicFiles& received = TryGetService<DataProvider>()->Data->GraphicFiles;
    // With nothing received, the former list of this quality stays for the lookups.
    if (!received.Present()) return {};

    Tessane::GraphicFilesHelper::FileList list;
    std::vector<FileData>& files = _files[quality];
    // The answer replaces the list. Without this, a second update would leave each file in it
    // twice.
    files.clear();
    for (const Bridge::GraphicFile& file : received) {
        list[file.Id] = {file.Id, file.Name, file.Quality};
        files.push_back({file.Id, file.Name, file.ShortName});
    }
    return list;
}

void VelmoraAssetsLoaderGenerator::DownloadAndContinue(Callback<> onFinishAlways) {
    // Running it under _waitCoroutine lets AbandonUpdate stop it.
    Run(_waitCoroutine, ContinueWithList(std::move(onFinishAlways)));
}

// A pause ends an update before its lists are there, so a second update may be needed.
Routine VelmoraAssetsLoaderGenerator::ContinueWithList(Callback<> onFinishAlways) {
    co_await Until([this] { return IsListKeeperIdle(); });
    // A refused download holds the login up only if this device's quality has no list yet. With an
    // older list the login goes on and uses that one.
    const Callback<> goOn = Late([this, onFinishAlways] {
        // Without any list the game would have no pictures for the whole run.
        if (_isListRefused && !_files.contains(GetQuality()))
            TryGetService<Gameplay>()->GameActions.RetryLater();
        else
            onFinishAlways();
    });
    // False means that no update was started, so no one else would call goOn and the login would
    // hang.
    if (!UpdateGraphicsListIfRequired(goOn)) goOn();
}

bool VelmoraAssetsLoaderGenerator::IsListKeeperIdle() const {
    const auto* keeper = GraphicFilesHelper();
    // A missing keeper counts as busy, so the login waits until there is one.
    return keeper && !keeper->IsUpdateInProgress();
}

// The old connection's answers never come. The login that waited for them is given up too: the new connection brings
// its own login, and the old login would go on beside it, without a list.
void VelmoraAssetsLoaderGenerator::AbandonUpdate() {
    // Stopped before the keeper is reset: an idle keeper is just what the wait looks for, and the
    // old login would go on.
    _waitCoroutine.Stop();
    if (auto* keeper = GraphicFilesHelper()) keeper->ResetUpdate();
}

}  // namespace Velmora
