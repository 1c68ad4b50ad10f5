#pragma once
#include "engine/scene/Owner.h"
#include "framework/core/log/ILogger.h"

namespace Tessane {

// Where the game keeps the version for which the shipped files were installed. Empty: never.
class IStreamingAssetsInstalledSetting {
public:
    virtual ~IStreamingAssetsInstalledSetting() = default;

    virtual std::string StreamingAssetsInstalledVersion() const = 0;
    virtual void SetStreamingAssetsInstalledVersion(const std::string& version) = 0;
};

// Once for each game version, makes the folder of installed files hold just the files that the package lists.
class StreamingAssetsInstaller final : public Owner {
public:
    // `setting` must outlive the installer. Without one, or without a version, nothing is ever installed.
    StreamingAssetsInstaller(const ILogger& logger, IStreamingAssetsInstalledSetting* setting, std::string gameVersion);

    // Always ends normally: after a failed write the version stays unstored, and the next run goes on from there.
    // The progress goes from 0 to 1.
    Routine Install(Callback<float> onProgress = {});
    bool Installed() const { return _installed; }  // whether Install has begun in this run

private:
    const LoggerWrapper _logger;
    IStreamingAssetsInstalledSetting* const _setting;
    const std::string _gameVersion;
    bool _installed = false;
};

}  // namespace Tessane
