#include "framework/assets/AssetFileReader.h"
#include "framework/assets/AssetImage.h"
#include "framework/assets/AssetWebProvider.h"
#include "framework/core/files/FileStorage.h"
#include "tests/support/framework/AssetsTest.h"
#include "tests/support/framework/RecordingLogger.h"

namespace Tessane {
namespace {

using Server::Delivery;
using testing::Contains;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using Texts = std::vector<std::string>;

// For each line that has the mark, the text that follows it.
Texts After(std::string_view mark, const Texts& lines) {
    Texts rests;
    for (const std::string& line : lines)
        if (const auto at = line.find(mark); at != std::string::npos) rests.push_back(line.substr(at + mark.size()));
    return rests;
}

Texts Downloads() { return After("assets/", Services::Core()->FileStorage.GetAllFilesInDirectory("assets").value()); }

std::string RefusingAddress() { return Server::LocalServer().HttpUrl(); }  // the server is gone at once

// A provider on its own, which does not pause between its retries.
class AssetWebProviderTest : public AssetsTest {
protected:
    static AssetsConfig Hasty() {
        AssetsConfig config = AssetsConfig::Get();
        config.RetryDelayMS = 0;
        return config;
    }
    AssetInfo Picture(std::uint64_t id) { return PublishPicture(id, Pixels(4, 4, {255, 0, 0, 255})); }
    AssetRef Ask(const AssetInfo& info, int priority = 0) {
        const auto handle = std::make_shared<AssetHandle>(LoggerWrapper(), info);
        const auto request = std::make_shared<AssetRequest>(LoggerWrapper(), handle, _provider->IsCachedLocally(info));
        request->Priority = priority;
        _provider->Load(request);
        return handle;
    }
    AssetRef Await(AssetRef handle) {
        EXPECT_TRUE(StepUntil([&] { return handle->IsCompleted(); }));
        return handle;
    }
    void StartProvider(const AssetsConfig& config) {
        _provider.emplace(_logger, config, _reader, _lists, [this] { return _setup->ServerUrl; });
    }

    RecordingLogger _logger;
    AssetFileReader _reader{_logger, &Root().Add<AssetBundleUnloadHelper>()};
    GraphicFilesHelper _lists{{}, DeviceGraphicsQuality::Quality100, {}};
    std::optional<AssetWebProvider> _provider;
};

TEST_F(AssetWebProviderTest, DownloadsFiveAtOnceByPriorityAndDropsWhatWasLetGo) {
    StartProvider(Hasty());
    std::vector<AssetInfo> files;
    std::vector<AssetRef> handles;
    for (const int priority : {0, 0, 0, 0, 0, 2, 0, 0, 0})
        handles.push_back(Ask(files.emplace_back(Picture(files.size() + 1)), priority));
    EXPECT_EQ(After("downloading: ", _logger.Lines()).size(), 5u);

    handles[0] = handles[7] = nullptr;  // one on its way, one in the queue
    for (const AssetRef& handle : handles) EXPECT_TRUE(!handle || Await(handle)->HasAsset<Sprite>());
    ASSERT_TRUE(StepUntil([&] { return !_provider->IsDownloading(); }));

    Texts expected;
    for (const int index : {0, 1, 2, 3, 4, 6, 8, 5}) expected.push_back(_setup->ServerUrl + files[index].FileName);
    EXPECT_EQ(After("downloading: ", _logger.Lines()), expected);
    EXPECT_TRUE(_provider->IsCachedLocally(files[0]));
    EXPECT_FALSE(_provider->IsCachedLocally(files[7]));
    EXPECT_EQ(handles[1]->Source(), AssetSource::Remote);
}

TEST_F(AssetWebProviderTest, AFailureSavesNothingIsLoggedByItsWeightAndLetsTheNextRequestTryAgain) {
    AssetsConfig config = Hasty();
    config.MaxConcurrentAssetsDownloading = 1;  // a place that a failure kept would hold up all the rest
    config.DownloadingRetries = 1;
    config.DownloadingTimeoutSec = 1;
    StartProvider(config);

    const std::string server = _setup->ServerUrl;
    const struct {
        std::string Name;
        Server::HttpResponse Response;
        std::size_t Retries;
        bool IsError;
        std::optional<std::string> Address = {};
    } cases[] = {
        {"another MD5", {.Body = "forged"}, 0, true},
        {"404", {.Status = 404}, 0, true},
        {"503", {.Status = 503}, 1, true},
        {"504 is neglected", {.Status = 504}, 1, false},
        {"silence", {.Delivery = Delivery::Never}, 1, false},
        {"cut off", {.Body = "half of it", .Delivery = Delivery::CutOff}, 1, false},
        {"refused", {}, 1, false, RefusingAddress()},
        {"no address", {}, 0, true, ""},
    };
    std::uint64_t id = 0;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Name);
        const AssetInfo file = Picture(++id);
        Answer(file.FileName, c.Response);
        _setup->ServerUrl = c.Address.value_or(server);
        EXPECT_TRUE(Await(Ask(file))->HasFailed());
        EXPECT_FALSE(_provider->IsCachedLocally(file));

        const Texts log = _logger.TakeLines();
        EXPECT_EQ(After("retrying 1 : ", log).size(), c.Retries);
        EXPECT_EQ(After("Error: [WEB_ASSETS] unable to download graphic asset | ", log).size(), c.IsError ? 1u : 0u);
        EXPECT_EQ(After("Info: [WEB_ASSETS] unable to download graphic asset\n", log).size(), c.IsError ? 0u : 1u);
        EXPECT_EQ(After("downloaded size: ", log), c.Response.Body == "forged" ? Texts{"6"} : Texts{});

        _setup->ServerUrl = server;
        EXPECT_TRUE(Await(Ask(Picture(id)))->HasAsset<Sprite>());
    }
}

TEST_F(AssetWebProviderTest, AFullDiskFailsTheRequestAndLeavesNoFile) {
    StartProvider(Hasty());
    _disk->IsFull = true;
    EXPECT_TRUE(Await(Ask(Picture(1)))->HasFailed());
    EXPECT_THAT(_logger.Lines(), Contains(HasSubstr("Info: [WEB_ASSETS] unable to download graphic asset")));
    EXPECT_THAT(Downloads(), IsEmpty());
}

TEST_F(AssetWebProviderTest, NamesAreEscapedCheckedOnlyByTheirHashAndNeverLeadOutOfTheFolder) {
    StartProvider(Hasty());
    _setup->ServerUrl += "//";
    Answer("read%20me.txt", {.Body = "no hash to check"});
    EXPECT_TRUE(Await(Ask({1, "read me.txt"}))->HasFailed());
    EXPECT_THAT(_logger.TakeLines(), Contains(EndsWith("no proper asset loader found for asset type: txt")));

    ASSERT_TRUE(Core().FileStorage.SaveFile("private.png", "the player's"));
    const AssetInfo escaping(2, "../private.png");
    EXPECT_FALSE(_provider->IsCachedLocally(escaping));
    EXPECT_TRUE(Await(Ask(escaping))->HasFailed());
    EXPECT_EQ(Core().FileStorage.LoadFile("private.png"), "the player's");

    EXPECT_THAT(RequestedFiles(), ElementsAre("read%20me.txt"));
    EXPECT_THAT(Downloads(), ElementsAre("read me.txt"));
}

// The whole service, with the packed files and pictures on a screen.
class AssetDeliveryTest : public AssetsTest {
protected:
    static constexpr std::uint64_t UiShared = 1001, GoldHeap = 1101, SeasonView = 4401;  // the last is not shipped

    std::string NameOf(std::uint64_t id, DeviceGraphicsQuality quality = DeviceGraphicsQuality::Quality100) {
        return _setup->Files.at(quality).at(id).Name;
    }
    // Returns at the first arrival.
    AssetImage& ShowPicture(std::uint64_t id) {
        auto& image = Root().AddChild("Picture").Add<AssetImage>();
        image.LoadAssetAsync(id);
        EXPECT_TRUE(StepUntil([&] { return image.GetSprite() != nullptr; })) << id;
        return image;
    }
    static float WidthOf(const AssetImage& image) { return image.GetSprite() ? image.GetSprite()->Size().X : 0; }
    static float WidthOfShadow(const AssetRef& bundle) {
        return bundle->Resource().Bundle->Find("shadow")->Sprite->Size().X;
    }
    void StartAgain() {
        Restart();
        TakeLog();
        StartAssets();
    }
};

TEST_F(AssetDeliveryTest, FromTheFirstStartToANewVersionOfAPicture) {
    // First start: what is shipped shows at once, and gets sharp without being asked for again.
    StartAssets();
    {
        const AssetImage& heap = ShowPicture(GoldHeap);
        EXPECT_EQ(WidthOf(heap), 256);
        const AssetRef frames = Load(UiShared);
        EXPECT_EQ(frames->Source(), AssetSource::Stream);
        const float poorShadow = WidthOfShadow(frames);
        EXPECT_EQ(WidthOf(ShowPicture(SeasonView)), 640);
        Settle();
        EXPECT_EQ(WidthOf(heap), 512);
        EXPECT_EQ(WidthOfShadow(frames), 2 * poorShadow);
        EXPECT_EQ(LoadSprite("ui_shared/shadow")->Size().X, 2 * poorShadow);
    }
    const std::string server = _setup->ServerUrl;
    const Texts names = {NameOf(GoldHeap), NameOf(UiShared), NameOf(SeasonView)};
    EXPECT_THAT(After("downloading: " + server, Log()), ElementsAreArray(names));
    EXPECT_THAT(Downloads(), testing::UnorderedElementsAreArray(names));

    // Second start: the same without a content server.
    _setup->ServerUrl = RefusingAddress();
    StartAgain();
    EXPECT_EQ(WidthOf(ShowPicture(GoldHeap)), 512);
    EXPECT_EQ(WidthOf(ShowPicture(SeasonView)), 640);
    EXPECT_EQ(Load(UiShared)->Source(), AssetSource::Remote);
    Settle();
    EXPECT_THAT(After("downloading: ", Log()), IsEmpty());

    // Third start: both pictures have a new version, so the shipped one may not stand in any more.
    _setup->ServerUrl = server;
    const AssetInfo newHeap = PublishPicture(GoldHeap, Pixels(30, 30));
    const AssetInfo newView = PublishPicture(SeasonView, Pixels(40, 40));
    StartAgain();
    EXPECT_EQ(WidthOf(ShowPicture(GoldHeap)), 30);
    EXPECT_EQ(WidthOf(ShowPicture(SeasonView)), 40);
    EXPECT_THAT(Downloads(), UnorderedElementsAre(NameOf(UiShared), newHeap.FileName, newView.FileName));
}

TEST_F(AssetDeliveryTest, WithoutAContentServerTheShippedFilesShowAndStay) {
    _setup->ServerUrl = RefusingAddress();
    StartAssets();
    const AssetImage& heap = ShowPicture(GoldHeap);
    const AssetRef frames = Load(UiShared);
    Settle();

    EXPECT_EQ(After("retrying 3 : ", Log()).size(), 2u);
    EXPECT_EQ(After("unable to download graphic asset", Log()).size(), 2u);
    EXPECT_EQ(WidthOf(heap), 256);
    EXPECT_TRUE(frames->HasAsset<Template>());
    EXPECT_TRUE(LoadSprite("ui_shared/shadow"));
}

TEST_F(AssetDeliveryTest, ADeviceOfTheShippedQualityDownloadsNothing) {
    _setup->Quality = DeviceGraphicsQuality::Quality50;
    StartAssets();
    EXPECT_EQ(WidthOf(ShowPicture(GoldHeap)), 256);
    Settle();
    EXPECT_THAT(RequestedFiles(), IsEmpty());
}

TEST_F(AssetDeliveryTest, AStandInThatIsAskedForAgainStartsNoSecondDownload) {
    Answer(NameOf(UiShared), {.Delivery = Delivery::Never});
    StartAssets();
    for (int time = 0; time < 2; ++time) EXPECT_TRUE(Load(UiShared)->HasAsset<Template>());
    EXPECT_EQ(After("changing asset to load", Log()).size(), 2u);
    EXPECT_EQ(After("downloading: ", Log()).size(), 1u);
}

TEST_F(AssetDeliveryTest, TheNextCopyStandsInForADamagedOne) {
    StartAssets();
    FileStorage& storage = Core().FileStorage;
    ASSERT_TRUE(storage.SaveFile("assets/" + NameOf(SeasonView), "half a picture"));
    EXPECT_EQ(WidthOf(ShowPicture(SeasonView)), 640) << "from the server";
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr(NameOf(SeasonView))));

    ASSERT_TRUE(storage.SaveFile("assets/" + NameOf(UiShared), "half a bundle"));
    EXPECT_TRUE(Load(UiShared)->HasAsset<Template>()) << "from the package";
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr(NameOf(UiShared))));
}

TEST_F(AssetDeliveryTest, AFileThatIsDamagedOnTheServerTooFailsOnce) {
    const AssetInfo bad = Publish(77, "bad", "png", "no picture");
    StartAssets();
    ASSERT_TRUE(Core().FileStorage.SaveFile("assets/" + bad.FileName, "half a picture"));
    EXPECT_TRUE(Load(77)->HasFailed());
    EXPECT_THAT(Problems(), testing::SizeIs(2));
    EXPECT_EQ(After("downloading: ", Log()).size(), 1u);
}

}  // namespace
}  // namespace Tessane
