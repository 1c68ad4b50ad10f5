#include "engine/content/Reading.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/assets/AssetImage.h"
#include "framework/assets/AssetImageLoaderTessane.h"
#include "framework/assets/ResourceLoader.h"
#include "framework/core/utils/Packer.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "tests/support/engine/Pictures.h"
#include "tests/support/framework/AssetsTest.h"

namespace Tessane {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Prize {
    std::uint64_t FileId = 0;
    std::string Title;
};

struct PrizeView : Component {
    Ref<Label> Title = Field("_title");
};
const Registered<PrizeView> registeredView;

class PrizeLoader : public BundleLoader<Prize, PrizeView> {
    std::uint64_t GetFileId(const Prize& prize) const override { return prize.FileId; }
    void SetupBundle(const Prize& prize, PrizeView& view) override { view.Title->SetText(prize.Title); }
};
const Registered<PrizeLoader> registeredLoader;

// A place that can show anything.
struct Slot {
    explicit Slot(SceneObject& object)
        : Object(object),
          Mark(object.Find("Mark")->Get<MultiSwitch>()),
          Picture(object.GetBelow<AssetImage>()),
          Images(object.GetBelow<AssetImageLoaderTessane>()),
          Bundles(object.GetBelow<PrizeLoader>()),
          Any(Bundles, Images, Mark) {}

    std::string Shown() const {  // "<template>: <title>" of each copy
        std::string shown;
        for (const auto& copy : Bundles->Object().Children())
            if (copy->IsActiveInHierarchy()) shown += copy->Name + ": " + copy->GetBelow<Label>()->Text();
        return shown;
    }

    SceneObject& Object;
    Ref<MultiSwitch> Mark;
    Ref<AssetImage> Picture;
    Ref<AssetImageLoaderTessane> Images;
    Ref<PrizeLoader> Bundles;
    ResourceLoader<Prize, PrizeView> Any;
};

constexpr std::string_view SlotText = R"({ "size": [280, 280], "Image": { "_color": "#26324a" },
    "AssetImageLoaderTessane": { "_image": "Picture", "_defaultImage": "Default" }, "children": [
    { "name": "Default", "MultiSwitchGameObjectActive": { "_objects": ["Picture", "Medal"] }, "children": [
        { "name": "Picture", "size": [256, 256], "AssetImage": { "_loading": "Mark" } },
        { "name": "Medal", "size": [160, 160], "Image": { "_sprite": "Sprites/Medal" } } ] },
    { "name": "Bundles", "PrizeLoader": { "_loadingSwitch": "Mark" } },
    { "name": "Mark", "MultiSwitchGameObjectActive": { "_objects": [null, "Dot"] }, "children": [
        { "name": "Dot", "active": false, "size": [24, 24], "Image": {} } ] } ] })";

constexpr std::uint64_t A = 1, B = 2, C = 3;

LoadedAssets TemplateNamed(const std::string& name, const std::string& behaviour = R"("PrizeView": {"_title": "T"},)") {
    BundleAsset asset;
    asset.Template = Template::Parse(
        name, "{" + behaviour + R"("name": ")" + name + R"(", "children": [{"name": "T", "Label": {}}]})");
    return {asset, nullptr};
}

// Nothing is loaded here: each test lets the files arrive in the order that it needs.
class ReusedSlotTest : public AssetsTest {
protected:
    ReusedSlotTest() {
        for (const auto id : {A, B, C}) PublishPicture(id, Pixels(1, 1));
        StartAssets();
        Assets().PauseLoading();
    }

    AssetRef Handle(std::uint64_t id) { return Assets().LoadAssetAsync(id); }
    static void Arrive(AssetRef handle, LoadedAssets assets) { handle->SetResource(assets, AssetSource::Remote); }
    void Improve(std::uint64_t id, LoadedAssets assets) {
        const auto better = std::make_shared<AssetHandle>(LoggerWrapper(), Handle(id)->Info());
        Arrive(better, std::move(assets));
        Handle(id)->UpdateResource(*better);
    }
    Callback<Sprite> Record() {
        return _owner.Late([this](Sprite sprite) { _arrived.push_back(std::move(sprite)); });
    }

    Slot _slot{Show(SlotText)};
    const Sprite _first = MakeSprite(Pixels(1, 1)), _second = MakeSprite(Pixels(2, 2));
    std::vector<Sprite> _arrived;
};

TEST_F(ReusedSlotTest, OnlyThePictureAskedForLastIsShownAndLaterItsSharperCopy) {
    const AssetRef a = Handle(A);
    _slot.Picture->LoadAssetAsync(A, Record());
    _slot.Picture->LoadAssetAsync(B, Record());
    _slot.Picture->LoadAssetAsync(B);  // changes nothing, not even the callback
    EXPECT_EQ(_slot.Mark->State(), 1);
    Arrive(Handle(B), LoadedAssets(_second));
    Arrive(a, LoadedAssets(_first));
    EXPECT_EQ(_slot.Picture->GetSprite(), _second);
    EXPECT_EQ(_slot.Mark->State(), 0);

    const Sprite sharp = MakeSprite(Pixels(4, 4));
    Improve(B, LoadedAssets(sharp));
    EXPECT_EQ(_slot.Picture->GetSprite(), sharp);
    EXPECT_THAT(_arrived, ElementsAre(_second, sharp));
}

TEST_F(ReusedSlotTest, ClearingOrSettingASpriteEndsTheLoadOfAPicture) {
    const AssetRef a = Handle(A), b = Handle(B);
    _slot.Images->Setup(A, Record());
    _slot.Images->Clear();
    Arrive(a, LoadedAssets(_first));
    EXPECT_FALSE(_slot.Picture->GetSprite());

    _slot.Picture->LoadAssetAsync(B, Record());
    Ref<Image>(_slot.Picture)->SetSprite(_first);
    Arrive(b, LoadedAssets(_second));
    EXPECT_EQ(_slot.Picture->GetSprite(), _first);
    EXPECT_EQ(_slot.Mark->State(), 0);
    EXPECT_TRUE(_arrived.empty());
    EXPECT_EQ(a.use_count() + b.use_count(), 2);
}

TEST_F(ReusedSlotTest, TheFormerItemGoesAtOnceWhenTheNextIsNotAtHand) {
    const AssetRef a = Handle(A), b = Handle(B);
    Arrive(a, LoadedAssets(_first));
    Arrive(b, TemplateNamed("B"));
    _slot.Picture->LoadAssetAsync(A);
    _slot.Picture->LoadAssetAsync(A);
    EXPECT_EQ(_slot.Picture->GetSprite(), _first);
    _slot.Picture->LoadAssetAsync(C);
    EXPECT_FALSE(_slot.Picture->GetSprite());

    for (const auto former : {A, B}) {
        _slot.Any.LoadResourceAsync(former, {}, Prize{former, "Sword"});
        _slot.Any.LoadResourceAsync(C);
        EXPECT_FALSE(_slot.Picture->GetSprite());
        EXPECT_EQ(_slot.Shown(), "");
        EXPECT_EQ(_slot.Mark->State(), 1);
    }
}

TEST_F(ReusedSlotTest, TheDefaultPictureEndsTheFormerLoad) {
    const AssetRef a = Handle(A);
    _slot.Images->Setup(A, Record());
    _slot.Images->Setup(0);
    EXPECT_EQ(_slot.Mark->State(), 0);
    Arrive(a, LoadedAssets(_first));
    EXPECT_TRUE(_arrived.empty());
}

TEST_F(ReusedSlotTest, ATemplateMayLeaveTheSwitchesOut) {
    std::vector<std::string> faults;
    const Temporarily checking(Reading::Faults, &faults);
    Instantiate(Template::Parse("Bare", R"({ "name": "Picture", "AssetImage": {}, "PrizeLoader": {},
                                             "AssetImageLoaderTessane": { "_image": "Picture" } })"),
                Root());
    EXPECT_THAT(faults, testing::IsEmpty());
}

TEST_F(ReusedSlotTest, AnUnknownIdEndsLikeAFailedFile) {
    _slot.Picture->LoadAssetAsync(A);
    Arrive(Handle(A), LoadedAssets(_first));
    _slot.Picture->LoadAssetAsync(999, Record());
    EXPECT_FALSE(_slot.Picture->GetSprite());
    EXPECT_EQ(_slot.Mark->State(), 0);
    EXPECT_THAT(_arrived, ElementsAre(nullptr));
}

TEST_F(ReusedSlotTest, APictureFadesInEvenlyAndOneThatIsSetShowsAtOnce) {
    const auto image = Show(R"({"AssetImage": {"_fadeIn": true, "_defaultAlpha": 0.6}})").Get<AssetImage>();
    image->LoadAssetAsync(A);
    StepFrames(6);
    Arrive(Handle(A), LoadedAssets(_first));
    for (const float alpha : {0.0f, 0.2f, 0.4f, 0.6f, 0.6f}) {
        EXPECT_NEAR(image->GetColor().A, alpha, 0.01);
        StepFrames(6);
    }
    image->Clear();
    image->SetSprite(_second);
    EXPECT_NEAR(image->GetColor().A, 0.6, 0.01);
}

TEST_F(ReusedSlotTest, OnlyTheTemplateAskedForLastIsShownAndNoneAfterClear) {
    const AssetRef a = Handle(A), c = Handle(C);
    _slot.Bundles->LoadBundleAsync({A, "Sword"});
    _slot.Bundles->LoadBundleAsync({B, "Shield"});
    Arrive(Handle(B), TemplateNamed("B"));
    Arrive(a, TemplateNamed("A"));
    EXPECT_EQ(_slot.Shown(), "B: Shield");

    _slot.Bundles->LoadBundleAsync({C, "Bow"});
    EXPECT_EQ(_slot.Mark->State(), 1);
    _slot.Bundles->Clear();
    Arrive(c, TemplateNamed("C"));
    EXPECT_EQ(_slot.Shown(), "");
    EXPECT_EQ(_slot.Mark->State(), 0);

    _slot.Bundles->LoadBundleAsync({B, "Buckler"});
    EXPECT_EQ(_slot.Shown(), "B: Buckler") << "a template that was shown stays ready";
}

TEST_F(ReusedSlotTest, ACopyIsReusedForTheSameFileAndReplacedByABetterOne) {
    std::vector<std::string> steps;
    _owner.Listen(_slot.Bundles->OnBundleLoaded, [&] { steps.push_back(_slot.Shown()); });
    _slot.Bundles->LoadBundleAsync({A, "Sword"});
    Arrive(Handle(A), TemplateNamed("Poor"));
    const Ref<PrizeView> poor = _slot.Bundles->ItemInstance();
    _slot.Bundles->LoadBundleAsync(
        {A, "Sabre"}, _owner.Late([&](PrizeView& view) { steps.push_back("before " + view.Title->Text()); }));
    EXPECT_TRUE(poor);
    Improve(A, TemplateNamed("Sharp"));
    EXPECT_FALSE(poor);
    EXPECT_THAT(steps, ElementsAre("Poor: Sword", "before Sword", "Poor: Sabre", "before ", "Sharp: Sabre"));
}

TEST_F(ReusedSlotTest, ABundleLoaderWarnsOfWhatItCannotShow) {
    _slot.Bundles->LoadBundleAsync({A, "Sword"});
    Arrive(Handle(A), TemplateNamed("Bare", ""));
    EXPECT_EQ(_slot.Shown(), "");
    _slot.Bundles->LoadBundleAsync({0, "Nothing"});
    EXPECT_EQ(_slot.Mark->State(), 1);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("desired behaviour was not found PrizeView"),
                                        "PrizeLoader will not load bundle with id: 0"));
}

TEST_F(ReusedSlotTest, EverybodyLetsGoOfAFailedFile) {
    _slot.Picture->LoadAssetAsync(A);
    _slot.Bundles->LoadBundleAsync({A, "Sword"});
    Slot other(Show(SlotText));
    other.Any.LoadResourceAsync(A);
    const std::weak_ptr<AssetHandle> failed = Handle(A);
    Arrive(Handle(A), {});
    EXPECT_TRUE(failed.expired());
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("Could not parse asset sent to BundleLoader, FileID: 1, FileName: p"),
                                        "ResourceLoader cannot load bundle with id: 1"));

    _slot.Bundles->LoadBundleAsync({A, "Sword"});
    Arrive(Handle(A), TemplateNamed("A"));
    EXPECT_EQ(_slot.Shown(), "A: Sword");
}

TEST_F(ReusedSlotTest, AResourceLoaderShowsEitherKindInPlaceOfTheOther) {
    const AssetRef a = Handle(A), b = Handle(B), c = Handle(C);
    _slot.Any.LoadResourceAsync(A, {}, Prize{A, "Sword"});
    _slot.Any.LoadResourceAsync(B, Record());
    Arrive(b, LoadedAssets(_second));
    Arrive(a, TemplateNamed("A"));
    EXPECT_EQ(_slot.Shown(), "");
    EXPECT_THAT(_arrived, ElementsAre(_second));

    _slot.Any.LoadResourceAsync(A, {}, Prize{A, "Sword"});
    EXPECT_EQ(_slot.Shown(), "A: Sword");
    EXPECT_FALSE(_slot.Picture->GetSprite());
    _slot.Any.LoadResourceAsync(B);
    EXPECT_EQ(_slot.Shown(), "");
    EXPECT_EQ(_slot.Picture->GetSprite(), _second);

    _slot.Any.LoadResourceAsync(A);
    EXPECT_THAT(Problems(), ElementsAre("ResourceLoader cannot load object, data is null"));
    _slot.Any.LoadResourceAsync(C);
    _slot.Any.Clear();
    Arrive(c, LoadedAssets(_first));
    EXPECT_FALSE(_slot.Picture->GetSprite());
}

using AssetsScreenTest = AssetsTest;

TEST_F(AssetsScreenTest, ShowsAPictureATemplateADefaultAndAnEmptyPlace) {
    constexpr std::uint64_t UiShared = 1001, GoldHeap = 1101, Chest = 7, Lacking = 8;
    const Packer::Entries bundle{{"bundle.json", R"({ "assets": [ { "name": "Chest", "kind": "template" } ] })"},
                                 {"Chest.json", R"({ "name": "Chest", "PrizeView": { "_title": "Title" }, "children": [
        { "size": [256, 256], "Image": { "_sprite": "ui_shared/default_character.Whole" } },
        { "name": "Title", "position": [0, -86], "size": [220, 40], "Label": { "_fontSize": 26 } } ] })"}};
    Publish(Chest, "a_chest", "client3d", Packer::CreateZip(bundle, CompressionLevel::Fastest));
    Answer(PublishPicture(Lacking, Pixels(1, 1)).FileName, {.Status = 404});
    StartAssets();
    const AssetRef shared = Load(UiShared);
    Settle();  // a copy keeps the shared pictures that it was made with

    SceneObject& screen = Show(R"({ "anchorMin": [0, 0], "anchorMax": [1, 1], "Image": { "_color": "#141a26" } })");
    const auto place = [&](Vector2 position, const std::string& caption) -> SceneObject& {
        SceneObject& slot = Show(SlotText);
        SceneObject& text = Show(R"({ "size": [280, 40], "Label": { "_fontSize": 22, "_text": ")" + caption + "\"}}");
        slot.SetParent(screen);
        slot.SetLocalPosition(position);
        text.SetLocalPosition(position + Vector2{0, -165});
        return slot;
    };
    Slot picture(place({-150, 200}, "A picture by id")), chest(place({150, 200}, "An item's template"));
    Slot none(place({-150, -160}, "Id 0")), lacking(place({150, -160}, "Not on the server"));
    picture.Images->Setup(GoldHeap);
    chest.Object.Find("Default")->SetActive(false);
    chest.Any.LoadResourceAsync(Chest, {}, Prize{Chest, "Gem of dawn"});
    none.Images->Setup(0);
    lacking.Images->Setup(Lacking);
    Settle();

    const Pixels shot = TakePicture("assets");
    constexpr Pixel Empty{0x26, 0x32, 0x4a, 0xff};
    for (const Slot* slot : {&picture, &chest, &none}) EXPECT_NE(PixelAt(shot, slot->Object.WorldPosition()), Empty);
    EXPECT_EQ(PixelAt(shot, lacking.Object.WorldPosition()), Empty);
    ASSERT_TRUE(picture.Picture->GetSprite());
    EXPECT_EQ(picture.Picture->GetSprite()->Size().X, 512) << "the sharp one has replaced the shipped one";
    EXPECT_EQ(chest.Shown(), "Chest: Gem of dawn");
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("unable to download graphic asset")));
}

}  // namespace
}  // namespace Tessane
