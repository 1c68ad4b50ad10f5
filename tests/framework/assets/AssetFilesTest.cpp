#include "engine/base/Files.h"
#include "engine/canvas/Image.h"
#include "engine/scene/Time.h"
#include "framework/assets/AssetFileReader.h"
#include "framework/assets/AssetNameRules.h"
#include "framework/assets/AssetRequest.h"
#include "framework/assets/ShaderRefresh.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/utils/Packer.h"
#include "tests/support/engine/Pictures.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

std::string Zip(Packer::Entries entries) { return Packer::CreateZip(std::move(entries), CompressionLevel::Fastest); }

TEST(AssetNameRules, ReadHashBundleNameAndType) {
    const std::string hash = "0123456789abcdef0123456789abcdef", upper = "0123456789ABCDEF0123456789ABCDEF";
    const struct {
        std::string File, Hash, Bundle, Type;
    } cases[] = {
        {"a_chest_gold_" + hash + ".client3d", hash, "chest_gold", "client3d"},
        {"a_1.2.3_chest__lid_" + hash + ".client3d", hash, "chest__lid", "client3d"},
        {"null_1.2.3.44_chest.client3d", "", "chest", "client3d"},
        {"i_heap_" + hash + ".PNG", hash, "heap.PNG", "png"},
        {"my_null_chest.client3d", "", "my_null_chest", "client3d"},
        {"1.2.3_i_chest.client3d", "", "i_chest", "client3d"},
        {"a_1.2_chest.client3d", "", "1.2_chest", "client3d"},
        {"a_chest_" + upper + ".client3d", "", "chest_" + upper, "client3d"},
        {"../i_heap_" + hash + ".png", "", "", ""},
        {"items\\heap.png", "", "", ""},
        {"..", "", "", ""},
    };
    for (const auto& c : cases) {
        const AssetInfo info(1, c.File);
        EXPECT_EQ(AssetNameRules::GetHash(info.FileName).value_or(""), c.Hash) << c.File;
        EXPECT_EQ(AssetNameRules::GetAssetBundleName(info.FileName), c.Bundle) << c.File;
        EXPECT_EQ(info.Type, c.Type) << c.File;
    }
}

class AssetFileReaderTest : public FrameworkTest {
protected:
    // Saves the file and has it read.
    AssetRef Ask(const std::string& name, const std::string& bytes) {
        Core().FileStorage.SaveFile("assets/" + name, bytes);
        const auto handle = std::make_shared<AssetHandle>(LoggerWrapper(), AssetInfo(1, name));
        const auto request = std::make_shared<AssetRequest>(LoggerWrapper(), handle, true);
        request->OnCompleted = _owner.Late([this] { ++_ended; });
        _reader.Load(request, "assets/" + name);
        return handle;
    }
    AssetRef Read(const std::string& name, const std::string& bytes) {
        const AssetRef handle = Ask(name, bytes);
        EXPECT_TRUE(StepUntil([&] { return handle->IsCompleted(); })) << name;
        return handle;
    }

    static std::string RedPng() {
        const TemporaryFolder folder;
        SavePng(Pixels(8, 8, {255, 0, 0, 255}), folder.Path() / "red.png");
        return ReadWholeFile(folder.Path() / "red.png").value();
    }

    const std::string _png = RedPng();
    const std::string _chest = Zip({
        {"bundle.json", R"({"assets": [{"name": "Chest", "kind": "template"}, {"name": "lid", "kind": "sprite"},
                                       {"name": "Glow", "kind": "Material"}]})"},
        {"Chest.json", R"({"children": [
            {"name": "Plain", "size": [80, 80], "position": [-100, 0], "Image": {"_sprite": "chest/lid"}},
            {"name": "Grey", "size": [80, 80], "Image": {"_sprite": "chest/lid", "_material": {"shader": "Grayscale"}}},
            {"name": "Later", "active": false, "Image": {"_material": {"name": "Shine", "shader": "Foil"}}}]})"},
        {"lid.png", _png},
        {"Glow.json", R"({"name": "Glow", "shader": "Bloom"})"},
    });
    AssetBundleUnloadHelper& _unloadHelper = Root().AddChild("Unloads").Add<AssetBundleUnloadHelper>();
    AssetFileReader _reader{Services::Log(), &_unloadHelper};
    int _ended = 0;
};

TEST_F(AssetFileReaderTest, TheNameChoosesTheAsset) {
    EXPECT_TRUE(Read("i_heap.png", _png)->HasAsset<Sprite>());
    EXPECT_TRUE(Read("a_chest.client3d", _chest)->HasAsset<Template>());
    EXPECT_TRUE(Read("a_chest__hinge.client3d", _chest)->HasFailed());

    AssetRef lid = Read("a_1.2.3_chest__lid.client3d", _chest);
    ASSERT_TRUE(lid->HasAsset<Sprite>());
    EXPECT_EQ(LoadSprite("chest/lid"), lid->GetAsset<Sprite>());
    lid.reset();
    EXPECT_FALSE(LoadSprite("chest/lid"));
}

TEST_F(AssetFileReaderTest, ABadFileFailsWithAnErrorAndAnUnreadableOneIsDeleted) {
    const struct {
        std::string Name, Bytes, Error;
        bool Stays;
    } cases[] = {
        {"text.png", "no picture", "text.png", false},
        {"half.png", _png.substr(0, _png.size() / 2), "half.png", false},
        {"empty.png", "", "empty.png", false},
        {"picture.client3d", _png, "picture.client3d", false},
        {"bare.client3d", Zip({{"lid.png", _png}}), "bare.client3d", false},
        {"none.client3d", Zip({{"bundle.json", R"({"assets": []})"}}), "wrong amount of game objects", true},
        {"song.ogg", "la", "missing file loader for file extension: ogg", true},
    };
    for (const auto& c : cases) {
        EXPECT_TRUE(Read(c.Name, c.Bytes)->HasFailed()) << c.Name;
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr(c.Error)));
        EXPECT_EQ(Core().FileStorage.FileExists("assets/" + c.Name), c.Stays) << c.Name;
    }
}

TEST_F(AssetFileReaderTest, EveryRequestEndsAndThoseReleasedInTheQueueAreNotDecoded) {
    Ask("a_chest.client3d", _chest);  // released while it is read
    const AssetRef second = Ask("second.png", _png);
    Ask("third.png", "an Error, if it were read");
    const AssetRef fourth = Ask("fourth.png", _png);
    ASSERT_TRUE(StepUntil([&] { return _ended == 4; }));
    EXPECT_TRUE(second->HasAsset<Sprite>() && fourth->HasAsset<Sprite>());
    EXPECT_FALSE(LoadSprite("chest/lid"));
}

TEST_F(AssetFileReaderTest, TheDelayCountsInDeveloperBuildsOnly) {
    _reader.DelayMilliseconds = 3000;
    const double start = Time::Game();
    Read("heap.png", _png);
    EXPECT_EQ(Time::Game() - start >= 3 - Time::Slack, DevTools::Enabled);
}

TEST_F(AssetFileReaderTest, ABundleIsReadAgainTwoFramesAfterItWasLetGoAtTheEarliest) {
    for (const auto& [askedAfter, readAfter] : {std::pair{0, 2}, {1, 2}, {2, 2}, {5, 5}}) {
        Read("a_chest.client3d", _chest);
        const int letGo = Time::Frame();
        StepFrames(askedAfter);

        const auto handle = std::make_shared<AssetHandle>(LoggerWrapper(), AssetInfo(1, "a_chest.client3d"));
        const auto request = std::make_shared<AssetRequest>(LoggerWrapper(), handle, true);
        int read = 0;
        request->BeforeBundleLoad = [&] {
            read = Time::Frame();
            return Routine();
        };
        _reader.Load(request, "assets/a_chest.client3d");
        ASSERT_TRUE(StepUntil([&] { return handle->IsCompleted(); }));
        EXPECT_EQ(read - letGo, readAfter) << askedAfter;
    }
}

TEST_F(AssetFileReaderTest, ANameMarkedAsLoadedWaitsForItsUnload) {
    _unloadHelper.MarkLoaded("a_chest.client3d");
    const AssetRef handle = Ask("a_chest.client3d", _chest);
    StepFrames(20);
    EXPECT_FALSE(handle->IsCompleted());
    _unloadHelper.UnloadBundle("a_chest.client3d");
    EXPECT_TRUE(StepUntil([&] { return handle->HasAsset<Template>(); }));
}

TEST_F(AssetFileReaderTest, MaterialsChangeWhatIsDrawnAndUnknownShadersAreTold) {
    const AssetRef glow = Read("a_chest__Glow.client3d", _chest);
    ASSERT_TRUE(glow->HasAsset<Material>());
    EXPECT_THAT(TakeLog(), Contains("unable to refresh shader: Bloom in material Glow"));

    const AssetRef chest = Read("a_chest.client3d", _chest);
    const auto copy = Instantiate(chest->GetAsset<Template>(), Show(R"({"Canvas": {}})"));
    copy->SetActive(true);
    TakeLog();
    ShaderRefresh::RefreshShaders(*copy);
    EXPECT_THAT(TakeLog(), ElementsAre("unable to refresh shader: Foil in material Shine"));

    const Pixels picture = TakePicture("material");
    EXPECT_EQ(PixelAt(picture, {-100, 0}), (Pixel{255, 0, 0, 255}));
    EXPECT_EQ(PixelAt(picture, {0, 0}), (Pixel{76, 76, 76, 255}));

    const auto grey = copy->Find("Grey")->Get<Image>();
    grey->SetSprite(MakeSprite(Pixels(8, 8, {0, 200, 0, 255})));
    EXPECT_EQ(PixelAt(TakePicture("material"), {0, 0}), (Pixel{117, 117, 117, 255}));
}

}  // namespace
}  // namespace Tessane
