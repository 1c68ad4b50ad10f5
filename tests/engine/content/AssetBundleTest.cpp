// The packing tool, run as the build runs it, and the reading of what it makes.
#include "engine/content/AssetBundle.h"

#include "engine/base/Files.h"
#include "engine/canvas/Image.h"
#include "engine/effects/SpriteLibrary.h"
#include "tests/support/engine/EngineTest.h"

#include <set>

namespace Engine {
namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

struct ChestSizes {
    int Width = Field("Width");
    Sprite Lid = Field("Lid");
};
const RegisteredAssetKind<ChestSizes> registered;

std::string Drawing(const std::string& color) {
    return R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"><rect width="40" height="20" fill=")" +
           color + R"("/></svg>)";
}

std::string Replaced(std::string bytes, std::string_view from, std::string_view to) {
    for (auto at = bytes.find(from); at != bytes.npos; at = bytes.find(from, at + to.size()))
        bytes.replace(at, from.size(), to);
    return bytes;
}

class AssetBundleTest : public EngineTest {
protected:
    AssetBundleTest() { WriteSources(); }

    void WriteSources() {
        _folder.Write("in/assets.json", Table);
        _folder.Write("in/heap.svg", Drawing("#ff0"));
        _folder.Write("in/chest/lid.svg", Drawing("#f00"));
        _folder.Write("in/chest/bundle.json", R"({"assets": [
            {"name": "Chest", "kind": "template"}, {"name": "Sizes", "kind": "ChestSizes"},
            {"name": "Base", "kind": "template"}, {"name": "lid", "kind": "sprite"}]})");
        _folder.Write("in/chest/Chest.json", R"({"name": "Chest", "use": "chest/Base"})");
        _folder.Write("in/chest/Base.json", R"({"Image": {"_sprite": "chest/lid"}})");
        _folder.Write("in/chest/Sizes.json", R"({"Width": 7, "Lid": "chest/lid"})");
    }

    bool Shell(const std::string& command) {
        setenv("FOLDER", _folder.Path().c_str(), true);
        setenv("PROGRAMS", ProgramFolder().c_str(), true);
        return std::system(("cd \"$FOLDER\" && { " + command + "; } >said 2>&1").c_str()) == 0;
    }
    bool Pack(const std::string& zone = "UTC") { return Shell("TZ=" + zone + " \"$PROGRAMS/pack_bundles\" in out"); }
    std::string Read(const std::string& path) { return ReadWholeFile(_folder.Path() / path).value_or(""); }

    std::set<std::string> Names(const std::string& folder = "out/server/assets") {
        std::set<std::string> names;
        for (const auto& file : fs::directory_iterator(_folder.Path() / folder)) names.insert(file.path().filename());
        return names;
    }
    std::string PackedChest() {  // the shipped one
        EXPECT_TRUE(Pack()) << Read("said");
        return Read("out/package/bundles_included/" + *Names("out/package/bundles_included").begin());
    }

    static constexpr const char* Table = R"({"chest": {"Id": 1, "Shipped": true}, "heap": {"Id": 2}})";
    TemporaryFolder _folder;
};

TEST_F(AssetBundleTest, PackedNamesFollowTheContentAndNothingElse) {
    ASSERT_TRUE(Pack()) << Read("said");
    const auto first = Names();
    ASSERT_EQ(first.size(), 6u);
    for (const std::string& name : first) {
        ASSERT_TRUE(Shell("md5sum out/server/assets/" + name));
        EXPECT_THAT(name, HasSubstr("_" + Read("said").substr(0, 32) + "."));
        EXPECT_THAT(Read("out/server/files_list.json"), HasSubstr(name));
    }
    const std::string shipped = *Names("out/package/bundles_included").begin();
    EXPECT_EQ(Read("out/package/bundles_included.json"), R"([{"Id":1,"Quality":50,"FileName":")" + shipped + "\"}]");
    EXPECT_THAT(Read("out/server/files_list.json"), StartsWith(R"({"50":[[1,50,")" + shipped + R"(","chest"])"));

    fs::remove_all(_folder.Path() / "out");
    ASSERT_TRUE(Pack("FAR-11"));
    EXPECT_EQ(Names(), first);

    _folder.Write("in/chest/lid.svg", Drawing("#00f"));
    ASSERT_TRUE(Pack());
    EXPECT_EQ(Names().size(), 6u);
    for (const std::string& name : Names()) EXPECT_EQ(first.contains(name), name.starts_with("i_heap_")) << name;
    EXPECT_THAT(Names("out/package/bundles_included"), ElementsAre(testing::Ne(shipped)));
}

TEST_F(AssetBundleTest, PackingStopsAtAFaultySourceAndNamesIt) {
    const struct {
        std::string File, Content, Said;
    } cases[] = {
        {"stray.svg", Drawing("#000"), "stray: it has no row"},
        {"assets.json", Replaced(Table, "}}", R"(}, "ghost": {"Id": 3}})"), "ghost: there is no such source"},
        {"assets.json", Replaced(Table, "2", "1"), "heap: the id 1 is used twice"},
        {"assets.json", Replaced(Table, "}}", R"(}, "a__b": {"Id": 3}})"), "a__b: a name is made of"},
        {"assets.json", Replaced(Table, "}}", R"(}, "Big": {"Id": 3}})"), "Big: a name is made of"},
        {"assets.json", Replaced(Table, "}}", R"(}, "icon": {"Id": 3, "Of": "elf"}})"),
         "icon: there is no file elf.svg"},
        {"chest/bundle.json", R"({"assets": [{"name": "lid", "kind": "drawing"}]})", "chest: lid.svg: it has no piece"},
        {"chest/bundle.json", R"({"assets": [{"name": "key", "kind": "sprite"}]})", "chest: there is no file key"},
    };
    for (const auto& c : cases) {
        _folder.Write("in/" + c.File, c.Content);
        EXPECT_FALSE(Pack()) << c.Said;
        EXPECT_THAT(Read("said"), HasSubstr(c.Said));
        fs::remove(_folder.Path() / "in" / c.File);
        WriteSources();
    }
}

TEST_F(AssetBundleTest, ADrawingBecomesPiecesWithTheirPlacesALibraryAndAnIcon) {
    _folder.Write("in/assets.json",
                  Replaced(Table, "}}", R"(}, "icon": {"Id": 3, "Of": "chest/man", "Color": "#0ff"}})"));
    _folder.Write("in/chest/bundle.json", R"({"assets": [{"name": "man", "kind": "drawing"}]})");
    _folder.Write("in/chest/man.svg",
                  R"(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200"><!-- <g id="Remark"> -->
        <defs><g id="Defined"/></defs>
        <g id="Torso"><g id="Inner"><rect x="40" y="100" width="80" height="60" fill="#fff"/></g></g>
        <g id="Eyes.Open"><rect x="40" y="80" width="80" height="20" fill="#0f0"/></g>
        <g id="Eyes.Closed"><rect x="40" y="80" width="80" height="20" fill="#00f"/></g>
        <g id="Extra.Tears"><rect width="20" height="20"/></g></svg>)");
    const auto bundle = AssetBundle::Open("chest", ReadBundle(PackedChest()));
    const auto library = bundle->Assets.at(0).DataAs<SpriteLibrary>();
    ASSERT_TRUE(library);
    EXPECT_EQ(library->Sprites.size(), 4u);
    const Sprite torso = library->Get("Torso", "");
    EXPECT_EQ(torso->Size(), (Vector2{44, 34})) << "at half size, with a margin";
    EXPECT_EQ(torso->Place(), (Rect{{36, 96}, {124, 164}}));
    EXPECT_EQ(library->Get("Eyes", "Closed")->ToPixels().At(9, 6), (Pixel{0, 0, 255, 255}));
    const Pixels whole = LoadSprite("chest/man.Whole")->ToPixels();
    EXPECT_EQ(whole.At(40, 45), (Pixel{0, 255, 0, 255}));
    EXPECT_EQ(whole.At(5, 5).A, 0);

    int icons = 0;
    for (const std::string& name : Names()) {
        if (!name.starts_with("i_icon_")) continue;
        const Pixels icon = *DecodePngPixels(Read("out/server/assets/" + name));
        EXPECT_EQ(icon.At(icon.Width / 8, icon.Height * 7 / 8), (Pixel{0, 255, 255, 255}));
        ++icons;
    }
    EXPECT_EQ(icons, 3);
}

TEST_F(AssetBundleTest, AssetsAreResourcesWhileTheirBundleIsHeld) {
    const std::string bytes = PackedChest();
    auto bundle = AssetBundle::Open("chest", ReadBundle(bytes));
    ASSERT_EQ(bundle->Assets.size(), 4u);
    const Sprite lid = bundle->Find("lid")->Sprite;
    EXPECT_EQ(lid->ToPixels(), Pixels(20, 10, {255, 0, 0, 255}));
    EXPECT_EQ(Instantiate(bundle->Assets[0].Template, Root())->Get<Image>()->GetSprite(), lid);
    const auto sizes = bundle->Find("Sizes")->DataAs<ChestSizes>();
    ASSERT_TRUE(sizes);
    EXPECT_EQ(sizes->Width, 7);
    EXPECT_EQ(sizes->Lid, lid);
    EXPECT_FALSE(bundle->Find("Sizes")->Template);

    auto later = AssetBundle::Open("chest", ReadBundle(bytes));
    EXPECT_EQ(LoadSprite("chest/lid"), later->Find("lid")->Sprite);
    later = AssetBundle::Open("chest", {});
    EXPECT_EQ(LoadSprite("chest/lid"), lid) << "the later one has no such asset";
    later.reset();
    EXPECT_EQ(LoadSprite("chest/lid"), lid);
    bundle.reset();
    EXPECT_FALSE(LoadSprite("chest/lid"));
    EXPECT_FALSE(Template::Load("chest/Base"));
}

TEST_F(AssetBundleTest, ABrokenBundleGivesAnErrorAndNoAssets) {
    const std::string good = PackedChest();
    _folder.Write("in/chest/Base.json", "{");
    const std::string brokenTemplate = PackedChest();
    _folder.Write("in/chest/bundle.json", R"({"assets": [{"name": "Sizes", "kind": "Script"}]})");
    const std::pair<std::string, const char*> cases[] = {
        {"", "no "},
        {good.substr(0, good.size() / 2), "no zip"},
        {Replaced(good, "bundle.json", "bungle.json"), "no bundle.json"},
        {Replaced(good, "lid.png", "lad.png"), "no lid.png"},
        {Replaced(good, "IDAT", "IDAX"), "lid.png is damaged"},
        {brokenTemplate, "Base.json holds no JSON"},
        {PackedChest(), "unknown kind Script"},
    };
    for (const auto& [bytes, error] : cases) {
        const BundleContent content = ReadBundle(bytes);
        EXPECT_THAT(content.Error, HasSubstr(error));
        EXPECT_TRUE(content.Assets.empty()) << error;
    }
}

TEST_F(AssetBundleTest, ATemplatesFaultsAreToldWithFileAndObject) {
    _folder.Write("in/chest/Chest.json", R"({"name": "Box", "Trapdoor": {}})");
    const auto bundle = AssetBundle::Open("chest", ReadBundle(PackedChest()));
    EXPECT_THAT(Resources::Current().Check("chest/Chest"), testing::SizeIs(1));
    EXPECT_THAT(Resources::Current().Check("chest/Sizes"), testing::IsEmpty());
    Instantiate(bundle->Assets[0].Template, Root());
    EXPECT_THAT(Problems(), ElementsAre(testing::ContainsRegex("chest/Chest: .*Box.*no such component")));
}

TEST_F(AssetBundleTest, DecodePngTakesWholePngsOnly) {
    const Pixels pixels(3, 2, {1, 2, 3, 4});
    ASSERT_TRUE(SavePng(pixels, _folder.Path() / "a.png"));
    const std::string png = Read("a.png");
    ASSERT_TRUE(DecodePng(png));
    EXPECT_EQ(DecodePng(png)->ToPixels(), pixels);
    for (const std::string& bytes : {std::string(), png.substr(0, png.size() / 2), png.substr(0, png.size() - 1),
                                     Drawing("#fff") + png.substr(png.size() - 12)})
        EXPECT_FALSE(DecodePng(bytes)) << bytes.size();
}

TEST_F(AssetBundleTest, ThePackageHoldsWhatTheBuildHasPacked) {
    const auto list = Package::Current().Read("bundles_included.json");
    EXPECT_THAT(list.value_or(""), HasSubstr("a_ui_shared_"));
    EXPECT_EQ(Resources::Current().LoadText("bundles_included"), list);
}

}  // namespace
}  // namespace Engine
