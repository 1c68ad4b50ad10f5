#include "engine/base/Files.h"
#include "engine/canvas/EncodePng.h"
#include "framework/assets/AssetFileReader.h"
#include "framework/assets/AssetRequest.h"
#include "framework/assets/GraphicFilesHelper.h"
#include "framework/assets/StreamingAssetLoader.h"
#include "framework/assets/StreamingAssetsInstaller.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/utils/JsonText.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;

// With a package of its own in front of the game's.
class ShippedFilesTest : public FrameworkTest, public IStreamingAssetsInstalledSetting {
protected:
    ShippedFilesTest() : FrameworkTest(nullptr) {
        ApplicationOptions options = TestOptions(_data);
        options.ExtraContent.push_back(_package.Path());
        _application.emplace(options);
        Start(&AddInitializer<TestInitializer>);
    }

    std::string StreamingAssetsInstalledVersion() const override { return _storedVersion; }
    void SetStreamingAssetsInstalledVersion(const std::string& version) override { _storedVersion = version; }

    void List(const std::vector<std::string>& names) {  // their ids count from 1
        std::vector<StreamingAssetInfo> list;
        for (const std::string& name : names) list.push_back({list.size() + 1, 50, name});
        _package.Write("bundles_included.json", Json::ToText(list));
    }
    void Ship(const std::string& name, std::string_view bytes) { _package.Write("bundles_included/" + name, bytes); }

    std::vector<float> Install(const std::string& version) {  // gives the progress that was reported
        TakeLog();
        std::vector<float> progress;
        StreamingAssetsInstaller installer(Services::Log(), this, version);
        Latest running;
        _owner.Run(running, installer.Install(_owner.Late([&](float share) { progress.push_back(share); })));
        EXPECT_TRUE(installer.Installed());
        EXPECT_TRUE(StepUntil([&] { return !running.IsRunning(); }));
        return progress;
    }
    std::vector<std::string> InstalledFiles() {  // "name=bytes"
        FileStorage& storage = Core().FileStorage;
        auto files = storage.GetAllFilesInDirectory("assets_installed", /*recursive=*/true).value();
        for (std::string& path : files) path = path.substr(path.find('/') + 1) + "=" + *storage.LoadFile(path);
        return files;
    }

    bool Loads(StreamingAssetLoader& loader, const std::string& name) {
        const auto handle = std::make_shared<AssetHandle>(LoggerWrapper(), AssetInfo(1, name));
        loader.Load(std::make_shared<AssetRequest>(LoggerWrapper(), handle, /*isCachedLocally=*/true));
        EXPECT_TRUE(StepUntil([&] { return handle->IsCompleted(); }));
        return handle->HasAsset<Sprite>();
    }

    TemporaryFolder _package;
    std::string _storedVersion;
};

TEST_F(ShippedFilesTest, InstallsOnceForEachVersionAndOnlyWhatIsNew) {
    List({"Kept.png", "old.png"});
    Ship("kept.png", "1");
    Ship("old.png", "1");
    EXPECT_THAT(Install("1.0"), ElementsAre(0, 0.5, 1, 1));
    EXPECT_THAT(InstalledFiles(), ElementsAre("Kept.png=1", "old.png=1"));
    EXPECT_THAT(Log(), Contains("[INSTALLER] installed assets count: 2"));

    List({"Kept.png", "empty.png", "missing.png", "new.png"});
    Ship("kept.png", "2");
    Ship("empty.png", "");
    Ship("new.png", "2");
    for (const char* version : {"1.0", ""}) {
        EXPECT_THAT(Install(version), IsEmpty());
        EXPECT_THAT(InstalledFiles(), ElementsAre("Kept.png=1", "old.png=1"));
    }

    _data.Write("assets_installed/deeper/stray.png", "1");
    Install("1.1");
    EXPECT_THAT(InstalledFiles(), ElementsAre("Kept.png=1", "new.png=2"));
    EXPECT_THAT(Log(), IsSupersetOf({"[INSTALLER] installed assets count: 1", "[INSTALLER] removed old files count: 2",
                                     "[INSTALLER] installation completed"}));
    EXPECT_EQ(_storedVersion, "1.1");
}

TEST_F(ShippedFilesTest, InstallsAllThatTheBuildHasPacked) {
    const auto packed =
        std::ranges::distance(std::filesystem::directory_iterator(ProgramFolder() / "package/bundles_included"));
    ASSERT_GT(packed, 0);
    Install("1.0");
    EXPECT_THAT(Log(), Contains("[INSTALLER] installed assets count: " + std::to_string(packed)));
}

TEST_F(ShippedFilesTest, AFailedWriteLeavesTheInstallationToTheNextRun) {
    List({"new.png"});
    Ship("new.png", "2");
    _data.Write("assets_installed/old.png", "1");
    _disk->IsFull = true;
    Install("1.0");
    _disk->IsFull = false;
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("No space left")));
    EXPECT_EQ(_storedVersion, "");
    EXPECT_THAT(InstalledFiles(), ElementsAre("old.png=1"));

    Install("1.0");
    EXPECT_THAT(InstalledFiles(), ElementsAre("new.png=2"));
}

class ShippedLoaderTest : public ShippedFilesTest {
protected:
    void ReceiveLowestList(const std::string& nameOfFirstId) {
        _lowestName = nameOfFirstId;
        ++_timestamp;
        ASSERT_TRUE(_graphics.UpdateIfRequired());
    }

    std::int64_t _timestamp = 0;
    std::string _lowestName;
    GraphicFilesHelper _graphics{[this] { return _timestamp; }, DeviceGraphicsQuality::Quality50,
                                 [this](DeviceGraphicsQuality, const GraphicFilesHelper::ListCallback& answer) {
                                     answer(GraphicFilesHelper::FileList{{1, {1, _lowestName, 50}}});
                                 }};
    AssetFileReader _reader{Services::Log(), &Root().AddChild("Unload").Add<AssetBundleUnloadHelper>()};
};

TEST_F(ShippedLoaderTest, AnUnreadableListCountsAsMissing) {
    _package.Write("bundles_included.json", R"([{"Id": 1, "FileName": "poor.png"}, )");
    _data.Write("assets_installed/poor.png", "1");
    EXPECT_FALSE(StreamingAssetLoader(Services::Log(), _reader, _graphics).HasAsset({1, "poor.png"}));
    Install("1.0");
    EXPECT_THAT(InstalledFiles(), ElementsAre("poor.png=1"));
    EXPECT_EQ(_storedVersion, "");
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("bundles_included.json"), HasSubstr("bundles_included.json")));
}

TEST_F(ShippedLoaderTest, StandsInOnlyWhileTheLowestListNamesTheShippedFile) {
    List({"poor.png"});
    const StreamingAssetLoader loader(Services::Log(), _reader, _graphics);
    EXPECT_FALSE(loader.HasAsset({1, "sharp.png"}));
    ReceiveLowestList("poor.png");
    EXPECT_TRUE(loader.HasAsset({1, "sharp.png"}));
    EXPECT_FALSE(loader.HasAsset({2, "other.png"}));
    ReceiveLowestList("redrawn.png");
    EXPECT_FALSE(loader.HasAsset({1, "sharp.png"}));
    EXPECT_TRUE(loader.HasAsset({1, "poor.png"}));
}

TEST_F(ShippedLoaderTest, PrefersTheInstalledCopyAndFallsBackOnThePackage) {
    const std::string picture = EncodePng(Pixels(4, 4));
    List({"Packed.png", "installed.png", "missing.png", "sound.ogg"});
    Ship("packed.png", picture);
    Ship("installed.png", "no picture");
    _data.Write("assets_installed/installed.png", picture);
    StreamingAssetLoader loader(Services::Log(), _reader, _graphics);
    EXPECT_TRUE(Loads(loader, "installed.png"));

    _data.Write("assets_installed/Packed.png", picture.substr(0, picture.size() / 2));
    EXPECT_TRUE(Loads(loader, "Packed.png"));
    EXPECT_THAT(Problems(), Contains(HasSubstr("assets_installed/Packed.png")));

    EXPECT_FALSE(Loads(loader, "missing.png"));
    EXPECT_THAT(Problems(), Contains(HasSubstr("cannot get streaming asset info: ")));
    EXPECT_FALSE(Loads(loader, "sound.ogg"));
    EXPECT_THAT(Problems(), Contains(HasSubstr("binary load not supported for asset type: ogg")));
}

}  // namespace
}  // namespace Tessane
