/*
 * Two benchmarks load pictures and bundles over HTTP from a server in the same process: one takes
 * the longest frame while many files arrive, the other the memory of pictures that are no longer
 * shown. Both begin with a Stage, which makes the contents, lists them under numbered ids and runs
 * the loader's installation before any asset is asked for. From then on PlayUntil drives
 * everything: it steps frames until a condition holds, keeps the longest frame time, and gives up
 * after a minute.
 */
#include "bench/Budget.h"
#include "bench/RunningFramework.h"
#include "engine/base/Files.h"
#include "framework/assets/AssetImage.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/core/utils/Crypto.h"
#include "framework/core/utils/Packer.h"
#include "framework/ui/widgets/Texture2DExtensions.h"
#include "localserver/LocalServer.h"
#include "tests/support/framework/TestAssetsGenerator.h"

#include <random>
#include <thread>

namespace Tessane {
namespace {

using namespace std::chrono_literals;
using WallClock = std::chrono::steady_clock;

// Grainy like painted art: a flat picture would decode in no time.
std::string PaintedPng() {
    Pixels pixels(512, 512);
    // The generator has its default seed, so each run draws the same grain.
    std::minstd_rand random;
    // The grain adds 0 to 7. The largest tone is 511 / 3 = 170, which makes 177 at most, so the
    // cast to a byte cuts nothing off.
    const auto grainy = [&](int tone) { return static_cast<std::uint8_t>(tone + random() % 8); };
    for (int y = 0; y < pixels.Height; ++y)
        for (int x = 0; x < pixels.Width; ++x) pixels.At(x, y) = {grainy(x / 3), grainy(y / 3), grainy(90), 255};
    const TemporaryFolder folder;
    SavePng(pixels, folder.Path() / "picture.png");
    return ReadWholeFile(folder.Path() / "picture.png").value();
}

// The zip holds the same picture under five names, beside a bundle.json that names each of them as
// a sprite.
std::string BundleOfFive(const std::string& png) {
    Packer::Entries entries;
    std::string list;
    for (const std::string name : {"a", "b", "c", "d", "e"}) {
        entries.emplace_back(name + ".png", png);
        list += std::string(list.empty() ? "" : ",") + R"({"kind": "sprite", "name": ")" + name + "\"}";
    }
    entries.emplace_back("bundle.json", R"({"assets": [)" + list + "]}");
    return Packer::CreateZip(std::move(entries), CompressionLevel::Fastest);
}

// A first start: all files are on the content server only. The ids from 1 on are pictures, those after them bundles.
class Stage {
public:
    // The server already runs here, as a member, so its address can go into the setup. The setup
    // has to be in the scene before the installation starts.
    Stage(int pictures, int bundles) {
        const auto setup = std::make_shared<TestAssetsSetup>();
        setup->ServerUrl = _server.AssetsUrl();
        // Each name carries the MD5 of the very bytes that the server will answer with.
        const std::string pictureEnd = "_" + Crypto::GenerateMd5(_png) + ".png";
        const std::string bundleEnd = "_" + Crypto::GenerateMd5(_bundle) + ".client3d";
        for (int id = 1; id <= pictures + bundles; ++id) {
            auto& file = setup->Files[setup->Quality][id];
            file.Id = id;
            file.ShortName = "file" + std::to_string(id);
            // With 30 pictures and 10 bundles, ids 1 to 30 end in .png and 31 to 40 in .client3d.
            // The server tells the two kinds apart by that ending.
            file.Name = id <= pictures ? "i_" + file.ShortName + pictureEnd : "a_" + file.ShortName + bundleEnd;
        }
        TestAssetsGenerator::AddTo(Scene::Current().Root(), setup);
        _framework.Step();
        _installation.Start();
        PlayUntil([&] { return _installation.IsOver; });
        // The installation was played with PlayUntil too, so its frames are dropped from the
        // figure here.
        LongestFrame = 0;
    }

    AssetImage& AddImage() { return Scene::Current().Root().AddChild("Picture").Add<AssetImage>(); }

    // At 60 frames a second, since the other threads work in real time. `firstAct` counts as part of the first frame.
    bool PlayUntil(const std::function<bool()>& isDone, std::function<void()> firstAct = {}) {
        for (const auto limit = WallClock::now() + 60s; WallClock::now() < limit;) {
            const auto start = WallClock::now();
            // The exchange empties `firstAct` before the call, so later passes skip it.
            if (firstAct) std::exchange(firstAct, {})();
            _framework.Step();
            const std::chrono::duration<double, std::milli> frame = WallClock::now() - start;
            // This comes before the question whether all is done, so the last frame counts as
            // well. The sleep below does not.
            LongestFrame = std::max(LongestFrame, frame.count());
            if (isDone()) return true;
            // A frame that took too long is followed by the next one at once.
            std::this_thread::sleep_until(start + std::chrono::duration<double>(SecondsPerFrame));
        }
        // Only the time limit leads here.
        return false;
    }

    double LongestFrame = 0;  // in milliseconds

private:
    struct Installation : Owner {
        void Start() { Run(Install()); }
        Routine Install() {
            co_await Services::Core()->GetService<AssetsLoader>()->Install();
            IsOver = true;
        }
        // Set once the awaited installation has returned. The constructor polls it between frames.
        bool IsOver = false;
    };

    // The order of these members matters: the bundle is made from the picture, and the server's
    // handler reads both. They are destroyed in reverse, so the server goes before the strings it
    // answers with.
    const std::string _png = PaintedPng(), _bundle = BundleOfFive(_png);
    Server::LocalServer _server{{.Http = [this](const Server::HttpRequest& request) {
        return Server::HttpResponse{.Body = request.Target.ends_with(".png") ? _png : _bundle};
    }}};
    RunningFramework _framework;
    Installation _installation;
};

// The figure leaves out painting, since there is no display.
void LongestFrameWhile30PicturesAnd10BundlesLoad(benchmark::State& state) {
    constexpr int Pictures = 30, Bundles = 10;
    Stage stage(Pictures, Bundles);
    std::vector<AssetRef> handles;
    // The handles are kept to ask later what has become of each file, and each image is given the
    // same handle.
    const auto askForAll = [&] {
        for (int id = 1; id <= Pictures + Bundles; ++id) {
            handles.push_back(Services::Core()->GetService<AssetsLoader>()->LoadAssetAsync(id));
            stage.AddImage().LoadAssetAsync(handles.back());
        }
    };
    // The condition would hold at once for an empty list of handles, but PlayUntil first asks it
    // after `askForAll` has filled the list.
    for (auto _ : state)
        stage.PlayUntil([&] { return std::ranges::all_of(handles, &AssetHandle::IsCompleted); }, askForAll);
    // PlayUntil's answer is not used above, so this is what turns files that did not arrive into
    // an error.
    if (!std::ranges::all_of(handles, &AssetHandle::HasAsset<Sprite>)) return state.SkipWithError("files are missing");
    ReportBudget(state, stage.LongestFrame, 33, "ms in the longest frame");
}
BENCHMARK(LongestFrameWhile30PicturesAnd10BundlesLoad)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

void SpritesAliveAfter100Pictures(benchmark::State& state) {
    constexpr int Pictures = 100;
    Stage stage(Pictures, 0);
    AssetImage& image = stage.AddImage();
    std::vector<Sprite::weak_type> shown;
    for (auto _ : state) {
        for (int id = 1; id <= Pictures; ++id) {
            // Without this the picture before would still be there, and the wait below would end
            // in its first frame.
            image.SetSprite({});
            image.LoadAssetAsync(id);
            if (!stage.PlayUntil([&] { return image.GetSprite() != nullptr; }))
                return state.SkipWithError("a picture is missing");
            // A weak pointer, so that the list itself keeps no sprite alive.
            shown.push_back(image.GetSprite());
        }
    }
    shown.pop_back();  // the last one is on the screen
    double megabytes = 0;
    // At four bytes a pixel, a picture of 512 by 512 is 1048576 bytes, so each one still alive
    // adds about 1 MB.
    for (const auto& sprite : shown) megabytes += Texture2DExtensions::GetMemoryUsageBytes(sprite.lock()) / 1048576.0;
    ReportBudget(state, megabytes, 2, "MB besides the one on the screen");
}
BENCHMARK(SpritesAliveAfter100Pictures)->Iterations(1)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Tessane
