/*
 * Leads asset requests through a queue and a background read to their result. Enqueue holds
 * bundles back until their file may be read again, ReadNext starts reads while there is room, and
 * Finish takes the decoded content and completes the request, fails it or moves on to its next
 * copy. The queue and the count of running reads are shared by these steps on the main thread; the
 * background part works on copies and touches no member.
 */
#include "framework/assets/AssetFileReader.h"

#include "engine/canvas/Material.h"
#include "engine/content/Package.h"
#include "framework/assets/AssetBundleWrapper.h"
#include "framework/assets/AssetNameRules.h"
#include "framework/assets/AssetRequest.h"
#include "framework/assets/ShaderRefresh.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/threading/RunAside.h"

namespace Tessane {

namespace {

// More would slow the main thread down, and their pictures would all arrive in one frame.
constexpr int FilesAtATime = 2;

const RegisteredAssetKind<Material> registeredMaterial;

// A single picture comes as the only asset. Any thread.
BundleContent Decode(const AssetInfo& info, std::string_view bytes) {
    // A bundle brings its own list of assets, which may be empty; a picture yields either one
    // asset or an error. Finish relies on this when it takes the front asset of a picture.
    if (info.IsEngineBundle()) return ReadBundle(bytes);
    BundleContent content;
    if (Sprite picture = DecodePng(bytes))
        content.Assets.emplace_back().Sprite = std::move(picture);
    else
        content.Error = "it is no whole PNG";
    return content;
}

// Any thread. Never throws, or the request would stay in progress for ever.
BundleContent ReadFile(const AssetInfo& info, const std::string& path, bool isInPackage) {
    try {
        const auto bytes = isInPackage ? Package::Current().Read(path) : Services::Core()->FileStorage.LoadFile(path);
        return bytes ? Decode(info, *bytes) : BundleContent{{}, "it cannot be opened"};
    } catch (const std::exception& error) {
        // An exception becomes an ordinary error text, so Finish treats it like a file that cannot
        // be decoded.
        return {{}, error.what()};
    }
}

// The materials in a template exist only in its copies: whoever makes a copy refreshes them.
BundleAsset WithRefreshedShader(BundleAsset asset) {
    if (const auto material = asset.DataAs<Material>()) {
        // The refresh works on a copy, so the material inside the opened bundle stays as it was
        // read.
        const auto refreshed = std::make_shared<Material>(*material);
        ShaderRefresh::RefreshShaders(*refreshed);
        asset.Data = refreshed;
    }
    return asset;
}

}  // namespace

AssetFileReader::AssetFileReader(const ILogger& logger, Ref<AssetBundleUnloadHelper> unloadHelper)
    : _logger(logger.GetWrapper("FILE_LOADERS")),
      _bundleLogger(_logger.GetWrapper("BUNDLE_LOADER")),
      _pngLogger(_logger.GetWrapper("PNG_LOADER")),
      _unloadHelper(std::move(unloadHelper)) {}

bool AssetFileReader::CanRead(std::string_view type) { return type == "client3d" || type == "png"; }

void AssetFileReader::Load(std::shared_ptr<AssetRequest> request, std::string path) {
    // A file in the data folder is tracked under its own file name, whereas one in the package is
    // tracked under the name that the caller gives.
    Run(Enqueue({request, std::move(path), request->Info().FileName, false}));
}

void AssetFileReader::LoadFromPackage(std::shared_ptr<AssetRequest> request, std::string path,
                                      std::string trackingName) {
    Run(Enqueue({std::move(request), std::move(path), std::move(trackingName), true}));
}

Routine AssetFileReader::Enqueue(Job job) {
    AssetRequest& request = *job.Request;
    if (!CanRead(request.Info().Type)) {
        _logger.Error("missing file loader for file extension: " + request.Info().Type);
        co_return request.Fail();
    }
    if (request.Info().IsEngineBundle()) {
        // The request may be released during either wait, so it is asked before each. A released
        // one still joins the queue, where ReadNext fails it.
        if (!request.IsReleased() && _unloadHelper) co_await _unloadHelper->WaitForBundleToLoad(job.TrackingName);
        if (!request.IsReleased()) co_await request.WaitBeforeBundleLoad();
    }
    _queue.push_back(std::move(job));
    ReadNext();
}

void AssetFileReader::ReadNext() {
    if (Services::Core()->Dispatcher.IsAppShuttingDown()) return;  // a failure now would be reported as a bad file
    while (_beingRead < FilesAtATime && !_queue.empty()) {
        const Job job = std::move(_queue.front());
        _queue.pop_front();
        // Copies of the info and path go along, so the background read does not touch the request.
        auto read = [info = job.Request->Info(), path = job.Path, isInPackage = job.IsInPackage] {
            return ReadFile(info, path, isInPackage);
        };
        auto onRead = [this, job](BundleContent& content) {
            // The place is given back and the next read started before Finish runs, so its delay
            // or its work on a bundle does not hold up the queue.
            --_beingRead;
            ReadNext();
            Run(Finish(job, std::move(content)));
        };
        // Counts a read only if it really started. Otherwise the request fails here, and the loop
        // goes on to the next job with the place still free.
        if (!job.Request->IsReleased() && RunAside("AssetFileReader.ReadFile", std::move(read), Late(onRead)))
            ++_beingRead;
        else
            job.Request->Fail();
    }
}

Routine AssetFileReader::Finish(Job job, BundleContent content) {
    // The reference stays good across the wait below because the routine holds its own Job, and
    // with it the request.
    AssetRequest& request = *job.Request;
    const bool isBundle = request.Info().IsEngineBundle();
    if (!content.Error.empty()) {
        (isBundle ? _bundleLogger : _pngLogger).Error("cannot load file: " + job.Path + ": " + content.Error);
        // Without the broken file, a later load cannot pick it up again. Files in the package are
        // left alone.
        if (!job.IsInPackage) Services::Core()->FileStorage.RemoveFile(job.Path);
        co_return AssetRequest::TakeNextCopy(job.Request);
    }
    if (DevTools::Enabled && DelayMilliseconds > 0) co_await Seconds(DelayMilliseconds / 1000.0);
    // Asked again here, since the request may have been released while the file was read or during
    // the delay.
    if (request.IsReleased())
        request.Fail();
    else
        request.Complete(isBundle ? OpenBundle(job, std::move(content)) : LoadedAssets(content.Assets.front().Sprite));
}

LoadedAssets AssetFileReader::OpenBundle(const Job& job, BundleContent content) const {
    const AssetInfo& info = job.Request->Info();
    // An empty result does not fail the request: Finish completes it with no asset.
    if (content.Assets.empty()) {
        _bundleLogger.Error("wrong amount of game objects in bundle " + info.ToString());
        return {};
    }
    const std::string name = AssetNameRules::GetAssetBundleName(info.FileName);
    // The last "__" parts the bundle from the asset wanted: "hats__red" opens "hats" and finds
    // "red". Without it, substr(0, npos) keeps the whole name and the first asset is taken.
    const auto split = name.rfind("__");
    // Made before the asset is looked up, so when none is found the wrapper's end still records
    // the unloading.
    const auto wrapper = std::make_shared<AssetBundleWrapper>(
        _unloadHelper, AssetBundle::Open(name.substr(0, split), std::move(content)), job.TrackingName);
    const AssetBundle& bundle = *wrapper->Bundle;
    const BundleAsset* main = split == std::string::npos ? &bundle.Assets.front() : bundle.Find(name.substr(split + 2));
    if (!main) return {};
    // The pointer leads to the bundle but shares ownership of the wrapper, so the unloading is
    // recorded once the last holder lets go.
    return {WithRefreshedShader(*main), {wrapper, &bundle}};
}

}  // namespace Tessane
