#include "tests/support/framework/AssetsTest.h"

#include "engine/base/Files.h"
#include "framework/assets/AssetWebProvider.h"
#include "framework/core/utils/Crypto.h"

namespace Tessane {

namespace {

Routine InstallThenSet(AssetsLoader& assets, std::shared_ptr<bool> isOver) {
    co_await assets.Install();
    *isOver = true;
}

}  // namespace

AssetsTest::AssetsTest() : _server({.Http = std::bind_front(&AssetsTest::Serve, this)}) {
    _setup->ServerUrl = _server.HttpUrl() + "assets/";
}

void AssetsTest::StartAssets() {
    _generator = &TestAssetsGenerator::AddTo(Root(), _setup);
    Step();
    const auto isInstalled = std::make_shared<bool>(false);
    _owner.Run(InstallThenSet(Assets(), isInstalled));
    ASSERT_TRUE(StepUntil([&] { return *isInstalled; }));
    _generator->UpdateGraphicsListIfRequired();
    Settle();
}

AssetInfo AssetsTest::Publish(std::uint64_t id, const std::string& shortName, const std::string& extension,
                              std::string bytes) {
    const std::string name = shortName + "_" + Crypto::GenerateMd5(bytes) + "." + extension;
    for (const auto quality : DeviceMemoryProfile::PossibleQualities)
        _setup->Files[quality][id] = {id, name, shortName};
    Answer(name, {.Body = std::move(bytes)});
    return {id, name};
}

AssetInfo AssetsTest::PublishPicture(std::uint64_t id, const Pixels& pixels) {
    const TemporaryFolder folder;
    const std::filesystem::path file = folder.Path() / "picture.png";
    EXPECT_TRUE(SavePng(pixels, file));
    return Publish(id, "picture" + std::to_string(id), "png", ReadWholeFile(file).value());
}

void AssetsTest::Answer(const std::string& fileName, Server::HttpResponse response) {
    const std::lock_guard lock(_mutex);
    _answers[fileName] = std::move(response);
}

std::vector<std::string> AssetsTest::RequestedFiles() const {
    const std::lock_guard lock(_mutex);
    return _requested;
}

std::optional<Server::HttpResponse> AssetsTest::Serve(const Server::HttpRequest& request) {
    constexpr std::string_view Folder = "/assets/";
    if (!request.Target.starts_with(Folder)) return std::nullopt;
    const std::lock_guard lock(_mutex);
    const auto answer = _answers.find(_requested.emplace_back(request.Target.substr(Folder.size())));
    return answer == _answers.end() ? std::nullopt : std::optional(answer->second);
}

AssetRef AssetsTest::Load(std::uint64_t id) {
    const AssetRef handle = Assets().LoadAssetAsync(id);
    EXPECT_TRUE(StepUntil([&] { return handle->IsCompleted(); })) << id;
    return handle;
}

void AssetsTest::Settle() {
    // The service does not count a better file as loading, and the file waits some frames between its download and its
    // decoding.
    ASSERT_TRUE(StepUntil([this] { return !Assets().IsLoading(); }) && StepUntilQuiet(8));
}

bool AssetsTest::IsAnythingUnderWay() {
    const auto assets = Core().TryGetService<AssetsLoader>();
    return (assets && (assets->IsCurrentlyLoadingAsset() || assets->AssetProvider.IsDownloading())) ||
           FrameworkTest::IsAnythingUnderWay();
}

}  // namespace Tessane
