#include "framework/assets/StreamingAssetsInstaller.h"

#include "engine/content/Package.h"
#include "framework/assets/AssetsConfig.h"
#include "framework/assets/StreamingAssetInfo.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"

#include <algorithm>

namespace Tessane {

namespace {

// Durably, or a loss of power could leave the version without its files.
bool SaveInstalledCopy(const std::string& fileName, std::string_view bytes, const ILogger& logger) {
    FileStorage& storage = Services::Core()->FileStorage;
    try {
        storage.SaveFileDurably(InstalledPath(fileName), bytes);
        return true;
    } catch (const std::system_error&) {
        storage.AnnounceIfDiskFull(std::current_exception());
        logger.Exception(std::current_exception(), {"cannot install " + fileName});
        return false;
    }
}

}  // namespace

StreamingAssetsInstaller::StreamingAssetsInstaller(const ILogger& logger, IStreamingAssetsInstalledSetting* setting,
                                                   std::string gameVersion)
    : _logger(logger.GetWrapper("INSTALLER")), _setting(setting), _gameVersion(std::move(gameVersion)) {}

Routine StreamingAssetsInstaller::Install(Callback<float> onProgress) {
    _installed = true;
    if (DeviceInfo::Platform != Platform::Android || _gameVersion.empty() || !_setting) co_return;
    if (_setting->StreamingAssetsInstalledVersion() == _gameVersion) co_return;
    const auto list = GetAssetsPaths(_logger);
    if (!list) co_return;

    FileStorage& storage = Services::Core()->FileStorage;
    constexpr bool recursive = true;
    FileStorage::Paths unlisted =
        storage.GetAllFilesInDirectory(AssetsConfig::INSTALLED_ASSETS_DIR, recursive).value_or(FileStorage::Paths());

    int copied = 0;
    onProgress(0);
    for (const StreamingAssetInfo& file : *list) {
        if (std::erase(unlisted, InstalledPath(file.FileName)) > 0) continue;
        co_await Frames(1);  // one file a frame, so that the loading screen keeps moving
        const auto bytes = Package::Current().Read(PathInPackage(file.FileName));
        if (!bytes || bytes->empty()) continue;
        if (!SaveInstalledCopy(file.FileName, *bytes, _logger)) co_return;
        onProgress(static_cast<float>(++copied) / static_cast<float>(list->size()));
    }
    onProgress(1);
    _logger.Info("installed assets count: " + std::to_string(copied));

    const auto removed =
        std::ranges::count_if(unlisted, [&](const std::string& path) { return storage.RemoveFile(path); });
    _logger.Info("removed old files count: " + std::to_string(removed));

    _setting->SetStreamingAssetsInstalledVersion(_gameVersion);
    _logger.Info("installation completed");
}

}  // namespace Tessane
