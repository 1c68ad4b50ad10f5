/*
 * Downloads the lists of graphics files and remembers the server timestamp for which they were
 * fetched. An update asks for the Quality50 list, then for the device's own unless that is the
 * same, and ends in FinishUpdate, which settles the timestamp and calls back. The first update to
 * bring a filled list also starts a background deletion in the assets folder.
 */
#include "framework/assets/GraphicFilesHelper.h"

#include "framework/assets/AssetsConfig.h"
#include "framework/core/ApplicationController.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"

#include <algorithm>
#include <unordered_set>

namespace Tessane {

namespace {

bool IsAscii(std::string_view text) {
    // The letter is taken as unsigned: as a signed char, byte 0xC3 would be -61 and pass the test.
    return std::ranges::all_of(text, [](unsigned char letter) { return letter < 0x80; });
}

// The folder is listed at once, and not by the thread that deletes: by then, files of a later list may lie there.
void ClearOldFiles(const GraphicFilesHelper::FileList& list) {
    ServiceLocator& core = *Services::Core();
    FileStorage::Paths old =
        core.FileStorage.GetAllFilesInDirectory(AssetsConfig::ASSETS_DIR).value_or(FileStorage::Paths());
    // A folder that couldn't be listed counts as empty too, and nothing is deleted.
    if (old.empty()) return;

    std::unordered_set<std::string> listed;
    for (const auto& [id, file] : list) listed.insert(file.Name);
    const auto nameOf = [](const std::string& path) { return std::filesystem::path(path).filename().string(); };
    // Takes out what must stay: files that the list names, and paths with a non-ASCII character
    // anywhere, folders included. With a.png listed and a.png and b.png in an ASCII path, b.png
    // alone is left to delete.
    std::erase_if(old, [&](const std::string& path) { return listed.contains(nameOf(path)) || !IsAscii(path); });

    std::string names;
    for (const std::string& path : old) names += (names.empty() ? "" : "\n") + nameOf(path);
    core.Logger.Info("local files to delete (count " + std::to_string(old.size()) + "):\n" + names);

    core.BackgroundWorker.TryExecuteOnBackgroundThread(
        [&storage = core.FileStorage, old = std::move(old)](Dispatcher&, ThreadRun&) {
            for (const std::string& path : old) storage.RemoveFile(path);
        },
        "GraphicFilesHelper.ClearOldCache");
}

}  // namespace

GraphicFilesHelper::GraphicFilesHelper(std::function<std::int64_t()> remoteTimestamp, DeviceGraphicsQuality quality,
                                       DownloadQualityGraphicsList download)
    : _remoteTimestamp(std::move(remoteTimestamp)), _quality(quality), _download(std::move(download)) {
    ApplicationController& application = Services::Core()->ApplicationController;
    Listen(application.PauseEvent, &GraphicFilesHelper::ResetUpdate);
    Listen(application.FocusEvent, &GraphicFilesHelper::ResetUpdate);
}

bool GraphicFilesHelper::UpdateIfRequired(Callback<> onFinished) {
    if (!CanStartUpdate()) return false;
    _isUpdateInProgress = true;
    // Read before the downloads. If the server goes from 5 to 6 meanwhile, 5 is stored at the end,
    // and IsUpdateRequired still sees a difference.
    _serverUpdateTimestamp = RemoteUpdateTimestamp();
    _download(DeviceGraphicsQuality::Quality50, Late([this, onFinished](const std::optional<FileList>& list) {
                  TakeLowestQualityList(list, onFinished);
              }));
    return true;
}

void GraphicFilesHelper::ResetUpdate() {
    if (!_isUpdateInProgress) return;
    Services::Log().Info("Update was in progress, resetting");
    _isUpdateInProgress = false;
    // With 0 here, another update counts as required as long as the server's timestamp isn't 0.
    _localUpdateTimestamp = 0;
}

bool GraphicFilesHelper::IsValidForLowestQuality(std::uint64_t id, std::string_view fileName) const {
    const auto entry = _lowestQualityList.find(id);
    return entry != _lowestQualityList.end() && entry->second.Name == fileName;
}

void GraphicFilesHelper::TakeLowestQualityList(const std::optional<FileList>& list, const Callback<>& onFinished) {
    // A failed download keeps the earlier list, and a device of another quality still asks for its
    // own.
    if (list) _lowestQualityList = *list;
    if (_quality == DeviceGraphicsQuality::Quality50) return FinishUpdate(list, onFinished);
    _download(_quality,
              Late([this, onFinished](const std::optional<FileList>& own) { FinishUpdate(own, onFinished); }));
}

void GraphicFilesHelper::FinishUpdate(const std::optional<FileList>& list, const Callback<>& onFinished) {
    // An empty list counts as a failure. Clearing by it would delete every file with an ASCII
    // path.
    const bool hasFiles = list && !list->empty();
    _localUpdateTimestamp = hasFiles ? _serverUpdateTimestamp : 0;
    // The flag is used up only when there are files, so after a failed first update a later one
    // still clears.
    if (hasFiles && std::exchange(_isClearRequired, false)) ClearOldFiles(*list);
    // Reset before the callback, which may then start another update.
    _isUpdateInProgress = false;
    onFinished();
}

}  // namespace Tessane
