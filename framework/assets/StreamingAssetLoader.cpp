#include "framework/assets/StreamingAssetLoader.h"

#include "engine/content/Package.h"
#include "framework/assets/AssetFileReader.h"
#include "framework/assets/AssetRequest.h"
#include "framework/assets/GraphicFilesHelper.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"

namespace Tessane {

StreamingAssetLoader::StreamingAssetLoader(const ILogger& logger, AssetFileReader& reader,
                                           const GraphicFilesHelper& verifier)
    : _logger(logger.GetWrapper("STREAMING_ASSET")), _reader(reader), _verifier(verifier) {
    for (const StreamingAssetInfo& file : GetAssetsPaths(_logger).value_or(std::vector<StreamingAssetInfo>())) {
        _fileNames.insert(file.FileName);
        _filesById.emplace(file.Id, file);
    }
}

bool StreamingAssetLoader::HasAssetWithDifferentQuality(std::uint64_t id) const {
    const StreamingAssetInfo* file = GetStreamingAssetInfo(id);
    return file && _verifier.IsValidForLowestQuality(id, file->FileName);
}

const StreamingAssetInfo* StreamingAssetLoader::GetStreamingAssetInfo(std::uint64_t id) const {
    const auto entry = _filesById.find(id);
    return entry == _filesById.end() ? nullptr : &entry->second;
}

void StreamingAssetLoader::Load(const std::shared_ptr<AssetRequest>& request) {
    const AssetInfo& info = request->Info();
    if (const std::string copy = InstalledPath(info.FileName); Services::Core()->FileStorage.FileExists(copy)) {
        _logger.Info("loading installed asset bundle: " + info.ToString());
        request->NextCopy = [this, last = request->NextCopy](const std::shared_ptr<AssetRequest>& damaged) {
            damaged->NextCopy = last;
            LoadFromPackage(damaged);
        };
        return _reader.Load(request, copy);
    }
    LoadFromPackage(request);
}

void StreamingAssetLoader::LoadFromPackage(const std::shared_ptr<AssetRequest>& request) {
    const AssetInfo& info = request->Info();
    const std::string path = PathInPackage(info.FileName);
    _logger.Info(
        (info.IsEngineBundle() ? "loading streaming asset bundle: " : "loading streaming asset binary file: ") +
        info.ToString());
    if (!AssetFileReader::CanRead(info.Type)) {
        _logger.Error("binary load not supported for asset type: " + info.Type);
        request->Fail();
    } else if (!Package::Current().FileHolding(path)) {
        _logger.Error("cannot get streaming asset info: " + info.ToString(), {"asset path: " + path});
        AssetRequest::TakeNextCopy(request);
    } else {
        if (info.IsEngineBundle()) _logger.Info("loading bundle from streaming asset file data: " + info.ToString());
        _reader.LoadFromPackage(request, path, ANDROID_BUNDLE);
    }
}

}  // namespace Tessane
