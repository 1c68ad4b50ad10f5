#include "framework/assets/AssetWebProvider.h"

#include "engine/base/Console.h"
#include "framework/assets/AssetFileReader.h"
#include "framework/assets/AssetNameRules.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/threading/RunAside.h"
#include "framework/core/utils/Crypto.h"
#include "framework/net/Http.h"

#include <algorithm>
#include <fmt/format.h>

namespace Tessane {

namespace {

constexpr int BetterFilePriority = 2;  // behind the files for which the screens have nothing to show yet

std::string DownloadedPath(const AssetInfo& info) { return AssetsConfig::ASSETS_DIR + ("/" + info.FileName); }

struct DownloadFault {
    std::string Error;
    bool IsImportant = false;
};

// Takes milliseconds. Any thread. Never throws, or the request would stay in progress for ever.
std::optional<DownloadFault> CheckAndSave(const AssetInfo& info, std::string_view bytes, const LoggerWrapper& logger) {
    try {
        if (const auto expected = AssetNameRules::GetHash(info.FileName)) {
            if (const std::string calculated = Crypto::GenerateMd5(bytes); calculated != *expected) {
                logger.Info(
                    fmt::format("file hash doesn't match\n{}\nfile hash: {}\ncalculated hash: {}\ndownloaded size: {}",
                                info.ToString(), *expected, calculated, bytes.size()));
                return DownloadFault{"file hash doesn't match", /*IsImportant=*/true};
            }
        }
        if (Services::Core()->FileStorage.SaveFile(DownloadedPath(info), bytes)) return std::nullopt;
        return DownloadFault{"cannot create " + DownloadedPath(info)};
    } catch (...) {
        return DownloadFault{DescribeException(std::current_exception())};
    }
}

Routine WaitFrames(int count) { co_await Frames(count); }

}  // namespace

AssetWebProvider::AssetWebProvider(const ILogger& logger, AssetsConfig config, AssetFileReader& reader,
                                   const GraphicFilesHelper& verifier, std::function<std::string()> serverUrl)
    : DelayMilliseconds(reader.DelayMilliseconds),
      _logger(logger.GetWrapper("WEB_ASSETS")),
      _config(std::move(config)),
      _reader(reader),
      _shipped(_logger, reader, verifier),
      _serverUrl(std::move(serverUrl)) {}

bool AssetWebProvider::IsCachedLocally(const AssetInfo& info) const {
    return !info.FileName.empty() && (_shipped.HasAsset(info) || IsDownloaded(info));
}

bool AssetWebProvider::IsDownloaded(const AssetInfo& info) const {
    return Services::Core()->FileStorage.FileExists(DownloadedPath(info));
}

void AssetWebProvider::Load(std::shared_ptr<AssetRequest> request) {
    const AssetInfo& info = request->Info();
    if (info.FileName.empty()) {
        _logger.Error("empty local file name: " + info.ToString());
        request->Fail();
    } else if (!request->IsCachedLocally) {
        DownloadAsset(std::move(request));
    } else if (IsDownloaded(info)) {
        request->NextCopy = [this](const Request& damaged) {
            _shipped.HasAsset(damaged->Info()) ? LoadShippedFile(damaged) : DownloadAsset(damaged);
        };
        LoadLocalFile(std::move(request));
    } else if (_shipped.HasAsset(info)) {
        LoadShippedFile(request);
    } else {
        request->Fail();  // it has gone since the request was queued
    }
}

void AssetWebProvider::LoadLocalFile(Request request) {
    const AssetInfo& info = request->Info();
    request->Source = AssetSource::Remote;
    _logger.Info("loading local file: " + info.ToString());
    if (!AssetFileReader::CanRead(info.Type)) {
        _logger.Error("no proper asset loader found for asset type: " + info.Type);
        return request->Fail();
    }
    _reader.Load(request, DownloadedPath(info));
}

void AssetWebProvider::LoadShippedFile(const Request& request) {
    const AssetInfo wanted = request->Info();
    request->Source = AssetSource::Stream;
    request->NextCopy = [this, wanted](const Request& damaged) {
        if (!(damaged->Info() == wanted)) damaged->ChangeAssetToLoad(wanted);
        DownloadAsset(damaged);
    };
    if (!_shipped.HasExactAsset(wanted)) {
        request->ChangeAssetToLoad(AssetInfo(wanted.ID, _shipped.GetStreamingAssetInfo(wanted.ID)->FileName));
        if (const AssetRef standIn = request->Handle())
            standIn->OnCompleted(Late([this, wanted] { DownloadBetterQualityBundle(wanted); }));
    }
    _shipped.Load(request);
}

void AssetWebProvider::DownloadBetterQualityBundle(const AssetInfo& wanted) {
    // A stand-in may be let go and asked for again while its better file is on its way.
    if (std::ranges::count(_betterFiles, wanted, &AssetHandle::Info) > 0) return;

    const AssetRef better = _betterFiles.emplace_back(std::make_shared<AssetHandle>(_logger, wanted));
    better->OnCompleted(Late([this, self = std::weak_ptr(better)] {
        const AssetRef completed = self.lock();
        std::erase(_betterFiles, completed);
        OnBetterFile(completed);
    }));

    const auto request = std::make_shared<AssetRequest>(_logger, better, /*isCachedLocally=*/false);
    request->Priority = BetterFilePriority;
    // The stand-in's bundle stays loaded meanwhile: the screens keep it if the better one turns out to be broken.
    request->BeforeBundleLoad = [frames = static_cast<int>(_config.WaitFramesBeforeAssetUnloadAndUpdate)] {
        return WaitFrames(frames);
    };
    DownloadAsset(request);
}

void AssetWebProvider::DownloadAsset(Request request) {
    request->Source = AssetSource::Remote;
    const auto place = std::ranges::upper_bound(_downloadQueue, request->Priority, {}, &AssetRequest::Priority);
    _downloadQueue.insert(place, std::move(request));
    ExecuteRequests();
}

void AssetWebProvider::ExecuteRequests() {
    while (!_downloadQueue.empty() && _downloadsInProgress < std::max(_config.MaxConcurrentAssetsDownloading, 1u)) {
        const Request request = std::move(_downloadQueue.front());
        _downloadQueue.pop_front();
        if (request->IsReleased())
            request->Fail();
        else if (IsDownloaded(request->Info()))  // by an earlier request, while this one waited
            LoadLocalFile(request);
        else
            StartDownload(request);
    }
}

void AssetWebProvider::StartDownload(const Request& request) {
    std::string url = _serverUrl ? _serverUrl() : "";
    if (url.empty()) return OnDownloadError(*request, "cannot get asset url", url, /*isImportant=*/true);
    while (url.ends_with('/')) url.pop_back();
    url += "/" + EscapeForUrl(request->Info().FileName);

    _logger.Info("downloading: " + url);
    ++_downloadsInProgress;
    SendHttp({.Url = url,
              .TimeoutSeconds = _config.DownloadingTimeoutSec,
              .Retries = _config.DownloadingRetries,
              .RetrySecondsDelay = _config.RetryDelayMS / 1000.0,
              .OnRetry = Late([this, url](int retry) { _logger.Info(fmt::format("retrying {} : {}", retry, url)); })},
             Late([this, request, url](HttpAnswer& answer) { OnAnswer(request, url, answer); }));
}

void AssetWebProvider::OnAnswer(const Request& request, const std::string& url, HttpAnswer& answer) {
    if (!answer.IsOk()) {
        OnDownloadError(*request, answer.Error, url, IsImportantFailure(answer, _config.NeglectStatusCodes));
        return EndDownload();
    }
    auto save = [info = request->Info(), bytes = std::move(answer.Body), logger = _logger] {
        return CheckAndSave(info, bytes, logger);
    };
    auto onSaved = [this, request, url](const std::optional<DownloadFault>& fault) {
        if (fault)
            OnDownloadError(*request, fault->Error, url, fault->IsImportant);
        else
            LoadLocalFile(request);
        EndDownload();
    };
    RunAside("AssetWebProvider.CheckAndSave", std::move(save), Late(onSaved));
}

void AssetWebProvider::EndDownload() {
    --_downloadsInProgress;
    ExecuteRequests();
}

void AssetWebProvider::OnDownloadError(AssetRequest& request, const std::string& error, const std::string& url,
                                       bool isImportant) {
    if (isImportant)
        _logger.Error("unable to download graphic asset", {url, error});
    else
        _logger.Info(fmt::format("unable to download graphic asset\nurl: {}\nexception:\n{}", url, error));
    request.Fail();
}

}  // namespace Tessane
