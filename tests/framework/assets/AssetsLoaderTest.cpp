#include "framework/assets/AssetWebProvider.h"
#include "framework/assets/AssetsConfig.h"
#include "tests/support/framework/AssetsTest.h"

namespace Tessane {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

Sprite Square(int side) { return MakeSprite(Pixels(side, side)); }

TEST(AssetInfo, TakesOnlyPlainNamesAndReadsTheirType) {
    const struct {
        std::string Given;
        bool IsTaken;
        std::string Type;
    } cases[] = {{"icon.PNG", true, "png"},
                 {"a_1.2.3_chest.client3d", true, "client3d"},
                 {"bare", true, ""},
                 {"..png", true, "png"},
                 {"", false, ""},
                 {".", false, ""},
                 {"..", false, ""},
                 {"../tessane/local_data/storage.dat", false, ""},
                 {"/icon.png", false, ""},
                 {std::string(255, 'a'), true, ""},
                 {std::string(256, 'a'), false, ""},
                 {"folder\\icon.png", false, ""},
                 {std::string("..\0.png", 7), false, ""}};
    for (const auto& c : cases) {
        const AssetInfo info(5, c.Given);
        EXPECT_EQ(info.ToString(), "ID:5\nFileName:" + (c.IsTaken ? c.Given : "") + "\nType:" + c.Type);
        EXPECT_EQ(info.NamesAFile(), c.IsTaken) << c.Given;
    }
}

class AssetHandleTest : public FrameworkTest {
protected:
    static AssetRef NewHandle() { return std::make_shared<AssetHandle>(Services::Log("T"), AssetInfo(5, "a.png")); }
};

TEST_F(AssetHandleTest, CompletesOnceAndOutlivesItsCallbacks) {
    AssetRef handle = NewHandle();
    const Sprite first = Square(2);
    std::string calls;
    handle->OnCompleted(_owner.Late([] { throw std::runtime_error("broken screen"); }));
    handle->OnCompleted(_owner.Late([&calls, own = handle] { calls += "early "; }));
    handle->SetResource(LoadedAssets(first), AssetSource::Remote);
    handle->OnCompleted(_owner.Late([&] { calls += "late"; }));
    handle->SetResource(LoadedAssets(Square(3)), AssetSource::Stream);
    handle->ChangeAssetToLoad({6, "b.png"});

    EXPECT_EQ(calls, "early late");
    EXPECT_EQ(handle->GetAsset<Sprite>(), first);
    EXPECT_FALSE(handle->HasAsset<Template>());
    EXPECT_EQ(handle->Info().FileName, "a.png");
    EXPECT_EQ(handle.use_count(), 1);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("broken screen"), HasSubstr("cannot set resource more than once"),
                                        HasSubstr("cannot change asset to load")));

    handle = NewHandle();
    handle->OnCompleted(_owner.Late([&] { handle = nullptr; }));
    handle->OnCompleted(_owner.Late([&, plain = handle.get()] { calls = plain->Info().FileName; }));
    handle->SetResource({}, AssetSource::Remote);
    EXPECT_EQ(calls, "a.png");
}

TEST_F(AssetHandleTest, GivesAllAssetsOfItsBundleInOrder) {
    const auto bundle = std::make_shared<AssetBundle>();
    bundle->Assets.resize(2);
    bundle->Assets[0].Template = Template::Parse("Chest", R"({"name": "Chest"})");
    bundle->Assets[1].Sprite = Square(2);
    const AssetRef handle = NewHandle();
    EXPECT_THAT(handle->GetAllAssets<Sprite>(), IsEmpty());

    handle->SetResource({bundle->Assets[0], bundle}, AssetSource::Remote);
    EXPECT_TRUE(handle->HasAsset<Template>());
    EXPECT_FALSE(handle->HasAsset<AssetsConfig>());
    EXPECT_THAT(handle->GetAllAssets<Sprite>(), ElementsAre(nullptr, bundle->Assets[1].Sprite));
}

TEST_F(AssetHandleTest, UnreadableSettingsGiveTheDefaultsAndNeglectNoStatus) {
    EXPECT_THAT(AssetsConfig::Get().NeglectStatusCodes, ElementsAre(408, 504, 502));
    _data.Write("content/Tessane/AssetsConfig.json", "{");
    ApplicationOptions options = TestOptions(_data);
    options.ExtraContent = {_data.Path() / "content"};
    _application.emplace(options);
    _clock->Advance(1);
    Start(&AddInitializer<TestInitializer>);

    const AssetsConfig config = AssetsConfig::Get();
    EXPECT_EQ(config.MaxConcurrentAssetsLoading, 20u);
    EXPECT_THAT(config.NeglectStatusCodes, IsEmpty());
    EXPECT_THAT(Problems(), Contains("cannot get assets settings from: Tessane/AssetsConfig"));
}

class AssetsLoaderTest : public AssetsTest {
protected:
    AssetsLoaderTest() {
        for (int id = 1; id <= 25; ++id) _files[id] = PublishPicture(id, Pixels(id, 1));
    }
    void Download(std::uint64_t id) {  // in an earlier run, so it is on the disk but not in the cache
        StartAssets();
        Load(id);
        Restart();
    }

    std::map<int, AssetInfo> _files;
};

TEST_F(AssetsLoaderTest, SharesOneLoadAndThenServesFromTheCache) {
    StartAssets();
    AssetRef handle = Assets().LoadAssetAsync(3);
    EXPECT_FALSE(Assets().IsCurrentlyLoadingAsset());
    EXPECT_EQ(Load(3), handle);
    EXPECT_EQ(handle->Source(), AssetSource::Remote);
    EXPECT_THAT(Assets().GetAllHandles(), ElementsAre(handle));

    handle = nullptr;
    EXPECT_THAT(Assets().GetAllHandles(), IsEmpty());
    handle = Assets().LoadAssetAsync(3);
    ASSERT_TRUE(handle->HasAsset<Sprite>());
    EXPECT_EQ(handle->Source(), AssetSource::Cache);
    EXPECT_EQ(Assets().TryLoadAssetAsync(3), handle);
    EXPECT_THAT(RequestedFiles(), ElementsAre(_files[3].FileName));
}

TEST_F(AssetsLoaderTest, WhatNamesNoFileFailsAtOnce) {
    _setup->Files[_setup->Quality][1].Name = "";
    _setup->Files[_setup->Quality][2].Name = "../" + _files[2].FileName;
    _setup->Files[_setup->Quality][4].Name = std::string(5000, 'a') + ".png";
    StartAssets();
    for (const std::uint64_t id : {0, 1, 2, 4, 99}) {
        EXPECT_TRUE(Assets().LoadAssetAsync(id)->HasFailed()) << id;
        EXPECT_FALSE(Assets().HasAsset(id)) << id;
    }
    EXPECT_EQ(Assets().TryLoadAssetAsync(99), nullptr);
    Assets().PreDownload(99, _owner.Late([] { ADD_FAILURE(); }));
    EXPECT_FALSE(Assets().IsLoading());
    EXPECT_TRUE(Assets().HasAsset(3));
}

TEST_F(AssetsLoaderTest, StartsTwentyAtOnceAndLocalFilesFirst) {
    Download(25);
    StartAssets();
    std::vector<AssetRef> handles;
    for (int id = 1; id <= 25; ++id) handles.push_back(Assets().LoadAssetAsync(id));
    int waiting = 0;
    Core().Dispatcher.TryExecuteOnMainThreadAsync([&] { waiting = Assets().LoadingCount(); });
    TakeLog();
    Settle();

    EXPECT_EQ(waiting, 5);
    const auto log = Log();
    const auto first = [&](std::string_view text) {
        return std::ranges::find_if(log, [&](const std::string& line) { return line.find(text) != line.npos; });
    };
    EXPECT_TRUE(first("loading local file: ID:25") < first("downloading: "));
    for (const AssetRef& handle : handles) EXPECT_TRUE(handle->HasAsset<Sprite>()) << handle->Info().ID;
}

TEST_F(AssetsLoaderTest, APauseHoldsOnlyTheQueueAndWhatIsLetGoThereIsDropped) {
    StartAssets();
    const AssetRef running = Assets().LoadAssetAsync(1);
    Step();
    Assets().PauseLoading();
    AssetRef dropped = Assets().LoadAssetAsync(2);
    const AssetRef waiting = Assets().LoadAssetAsync(3);
    ASSERT_TRUE(StepUntil([&] { return running->IsCompleted(); }));
    StepFrames(3);
    EXPECT_EQ(Assets().LoadingCount(), 2);

    dropped = nullptr;
    Assets().ResumeLoading();
    Settle();
    EXPECT_TRUE(waiting->HasAsset<Sprite>());
    EXPECT_THAT(RequestedFiles(), ElementsAre(_files[1].FileName, _files[3].FileName));
}

TEST_F(AssetsLoaderTest, AskingAgainForAFileThatWasLetGoOnItsWayStillGivesIt) {
    StartAssets();
    AssetRef handle = Assets().LoadAssetAsync(1);
    Step();
    handle = nullptr;
    EXPECT_TRUE(Load(1)->HasAsset<Sprite>());
    Settle();
}

TEST_F(AssetsLoaderTest, KeepsAHandleUnlessItFails) {
    Answer(_files[2].FileName, {.Status = 404});
    StartAssets();
    for (const int id : {1, 2}) Assets().Keep(Assets().LoadAssetAsync(id));
    Settle();
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("unable to download graphic asset")));
    ASSERT_EQ(Assets().GetAllHandles().size(), 1u);

    PublishPicture(2, Pixels(2, 1));
    EXPECT_TRUE(Load(2)->HasAsset<Sprite>());
}

TEST_F(AssetsLoaderTest, PreDownloadHoldsAFileOnlyUntilItIsThere) {
    StartAssets();
    int calls = 0;
    const Callback<> count = _owner.Late([&] { ++calls; });
    Assets().PreDownload(1, count);
    Assets().PreDownload("picture1", count);
    Assets().PreDownload("picture2");
    EXPECT_EQ(calls, 0);
    Settle();
    EXPECT_EQ(calls, 2);
    EXPECT_THAT(Assets().GetAllHandles(), IsEmpty());

    Assets().PreDownload(2, count);
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(RequestedFiles().size(), 2u);
}

TEST_F(AssetsLoaderTest, ABetterFileReachesWhoeverShowsThePoorOneAndTheCache) {
    StartAssets();
    const auto arrive = [&](LoadedAssets assets) {
        const auto better = std::make_shared<AssetHandle>(LoggerWrapper(), _files[1]);
        better->SetResource(std::move(assets), AssetSource::Remote);
        Assets().AssetProvider.OnBetterFile(better);
    };
    Load(1);
    AssetRef shown = Assets().LoadAssetAsync(1);  // not the handle that the file was loaded for
    int updates = 0;
    shown->OnUpdated(_owner.Late([&] { ++updates; }));

    arrive({});
    EXPECT_TRUE(shown->HasAsset<Sprite>());
    arrive(LoadedAssets(Square(8)));
    EXPECT_EQ(shown->GetAsset<Sprite>()->Size().X, 8);
    EXPECT_EQ(updates, 1);

    shown = nullptr;
    arrive(LoadedAssets(Square(9)));
    EXPECT_EQ(Load(1)->GetAsset<Sprite>()->Size().X, 9);
}

TEST_F(AssetsLoaderTest, TellsOfWhatItLacks) {
    _setup->HasConverter = false;
    auto& generator = TestAssetsGenerator::AddTo(Root(), _setup);
    int calls = 0;
    const Callback<> count = _owner.Late([&] { ++calls; });
    EXPECT_FALSE(generator.UpdateGraphicsListIfRequired(count));
    EXPECT_EQ(calls, 1);
    Step();
    EXPECT_THAT(Log(), Contains("[ASSETS] ASSET PROVIDER: AssetWebProvider"));
    EXPECT_TRUE(generator.UpdateGraphicsListIfRequired(count));
    EXPECT_FALSE(generator.UpdateGraphicsListIfRequired(count));
    EXPECT_EQ(calls, 2);

    EXPECT_TRUE(Assets().LoadAssetAsync(1)->HasFailed());
    EXPECT_THAT(Problems(), ElementsAre("[ASSETS] [LOADER] no file converter", HasSubstr("assets not installed")));
    Assets().PreDownload("picture1", count);
    EXPECT_EQ(Assets().TryLoadAssetAsync(1), nullptr);
    EXPECT_EQ(calls, 2);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("no file converter"), HasSubstr("no file converter")));
}

}  // namespace
}  // namespace Tessane
