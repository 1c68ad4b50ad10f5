#include "engine/content/Registered.h"
#include "tests/support/engine/EngineTest.h"

namespace Engine {
namespace {

using testing::ElementsAre;

enum class Side { Left = 1, Right };
constexpr std::string_view NamesOf(Side) { return "Left=1 Right"; }

struct Row {
    int Count = Field("_count", 3);
};

class Probe : public Component {
public:
    Ref<Probe> Friend = Field("_friend");
    Ref<Probe> Self = Field("_self", SameObject);
    Ref<Component> Any = Field("_any", Optional);
    std::vector<Ref<Probe>> Others = Field("_others");
    std::string Text = Field("_text", "plain");
    Color Tint = Field("_tint");
    Engine::Side Side = Field("_side", Side::Left);
    std::vector<Row> Rows = Field("_rows");
    Template RowTemplate = Field("_row");
    std::shared_ptr<const Row> Rules = Field("_rules");
    Event<int> OnTold = Field("_onTold");

    void Tell(int number) { Text += std::to_string(number); }
    void Name(const std::string& text) { Text = text; }
    void Reset() { Text.clear(); }
};

const Registered<Probe> registered{{"Tell", &Probe::Tell}, {"Name", &Probe::Name}, {"Reset", &Probe::Reset}};
const RegisteredSettings<Row> rules{"Rules"};

class TemplateTest : public EngineTest {
protected:
    TemplateTest() {
        _content.Write("second/Rules.json", R"({ "_count": 1 })");
        _content.Write("first/Rules.json", R"({ "_count": 9, "_typo": 1 })");
        _content.Write("second/Base.json", R"json({ "name": "Base", "size": [5, 5],
            "Probe": { "_friend": "Inner", "_text": "base", "_onTold": ["Inner.Tell", "Inner.Tell(3)", "Name(told)"] },
            "children": [ { "name": "Inner", "Probe": { "_friend": "Inner", "_side": "right" } } ] })json");
        ApplicationOptions options = TestOptions(_data);
        options.ExtraContent.push_back(_content.Path() / "first");
        options.ExtraContent.push_back(_content.Path() / "second");
        _application.emplace(options);
    }
    TemporaryFolder _content;
};

TEST_F(TemplateTest, EachCopyHasItsOwnPartsAndUsePutsItsOwnOnTop) {
    SceneObject& top = Show(R"({ "name": "Top", "children": [
        { "name": "One", "use": "Base", "Probe": { "_tint": "#ff000080", "_rows": [{}, { "_count": 7 }] } },
        { "name": "Two", "use": "Base", "children": [ { "name": "Inner", "Probe": { "_side": 1, "_text": "" } } ] } ] })");
    const Ref<Probe> one = top.Find("One")->Get<Probe>(), two = top.Find("Two")->Get<Probe>();
    EXPECT_EQ(one->Friend->Object().Path(), "Top.One.Inner");
    EXPECT_EQ(one->Self, one);
    EXPECT_EQ(one->Friend->Side, Side::Right);
    EXPECT_EQ(two->Friend->Side, Side::Left);
    EXPECT_EQ(one->Tint, (Color{1, 0, 0, 128 / 255.0f}));
    EXPECT_THAT(one->Rows, ElementsAre(testing::Field(&Row::Count, 3), testing::Field(&Row::Count, 7)));

    two->OnTold(5);
    EXPECT_EQ(two->Friend->Text, "53");
    EXPECT_EQ(two->Text, "told");
    EXPECT_EQ(one->Text, "base");
}

TEST_F(TemplateTest, AReferenceMayNameTheClassOfItsPart) {
    SceneObject& icon =
        Show(R"({ "name": "Icon", "Image": {}, "Probe": { "_friend": "Icon", "_any": "Icon:Probe" } })");
    EXPECT_EQ(icon.Get<Probe>()->Any.Get(), icon.Get<Probe>().Get());

    Show(R"({ "name": "Icon", "Probe": { "_friend": "Icon:Image", "_any": "Icon:Typo" } })");
    EXPECT_THAT(Problems(), ElementsAre(testing::HasSubstr("Icon:Image has no component"),
                                        testing::HasSubstr("Icon:Typo: there is no such class")));
}

TEST_F(TemplateTest, AnOptionalPartIsMissingWhenItsObjectLacksTheComponent) {
    SceneObject& top =
        Show(R"({ "name": "Top", "Probe": { "_friend": "Top", "_any": "Bare" }, "children": { "name": "Bare" } })");
    EXPECT_FALSE(top.Get<Probe>()->Any);

    Show(R"({ "name": "Top", "Probe": { "_friend": "Top", "_any": "Typo" } })");
    EXPECT_THAT(Problems(), ElementsAre(testing::HasSubstr("no object is called Typo")));
}

TEST_F(TemplateTest, TheCheckNamesFileObjectAndFieldOfEveryFault) {
    std::vector<std::string> faults = Resources::Current().Check("Faulty/EveryKind");
    for (std::string& fault : faults) {
        ASSERT_THAT(fault, testing::StartsWith("Faulty/EveryKind: "));
        fault.erase(0, fault.find(' ') + 1);
    }
    EXPECT_THAT(faults, testing::UnorderedElementsAreArray({
                            "Faulty/EveryKind uses itself",
                            "Top: size: [1] is not [x, y]",
                            "Top: there is no field colour",
                            "Top: Probr: there is no such component",
                            "Top: _friend: no object is called Nobody",
                            "Top: _others: several objects are called Twin",
                            "Top: _others: Bare has no component of the class that is wanted",
                            "Top: _others: 7 is not a text",
                            "Top: _text: 5 is not a text",
                            "Top: _tint: \"#12\" is not a colour like #ffcc00",
                            "Top: _side: \"Middle\" is not one of Left=1 Right",
                            "Top: there is no field _txt",
                            "Top: _count: 1.5E0 is not a whole number",
                            "Top: there is no field _cuont",
                            "Top: _count: 5000000000 does not fit",
                            "Top: _rows: 3 is not an object with fields",
                            "Top: _row: there is no template Faulty/Nowhere",
                            "Top: _rules: there are no settings Faulty/Nowhere",
                            "Top: _onTold: Single.Tall(1): there is no such operation",
                            "Top: _onTold: Single.Name needs an argument",
                            "Top: _onTold: Single.Reset(1): it takes no such argument",
                            "Top: _onTold: \"x\" is not a whole number",
                            "Top.: children: \"Child\" is not an object with fields",
                            "Top.Single: nothing is given for _friend",
                            "InPlace: Probr: there is no such component",
                        }));
    EXPECT_THAT(Resources::Current().Check("Faulty/NoJson"), ElementsAre("Faulty/NoJson: line 3: syntax error"));
    EXPECT_THAT(Resources::Current().Check("Rules"), ElementsAre("Rules: there is no field _typo"));
}

TEST_F(TemplateTest, AFaultyOneIsLoggedAndTheRestIsMade) {
    const Ref<SceneObject> copy = Instantiate(Template::Load("Faulty/EveryKind"), Root());
    EXPECT_FALSE(copy->IsActive());
    EXPECT_TRUE(copy->Find("Single")->Get<Probe>());
    EXPECT_THAT(Problems(), testing::Contains("Faulty/EveryKind: Top: _text: 5 is not a text"));
}

TEST_F(TemplateTest, AnObjectMayHaveAnyNumberOfMembers) {
    std::string json = R"({ "name": "Top")";
    for (int i = 0; i < 70; ++i) json += fmt::format(R"(, "no{}": 0)", i);
    EXPECT_EQ(Show(json + R"(, "rotation": 5 })").Placement.Rotation, 5);
    EXPECT_EQ(Problems().size(), 70u);
}

TEST_F(TemplateTest, ResourcesComeFromTheFirstFolderThatHasThemAndAreShared) {
    const auto settings = Resources::Current().LoadSettings<Row>("Rules");
    EXPECT_EQ(settings->Count, 9);
    EXPECT_EQ(Show(R"({ "Probe": { "_rules": "Rules" } })").Get<Probe>()->Rules, settings);
    EXPECT_EQ(Problems().size(), 1u);

    EXPECT_FALSE(Resources::Current().LoadSettings<Row>("Nowhere"));
    EXPECT_FALSE(Template::Load("Nowhere"));
    EXPECT_THAT(*Package::Current().Read("kestrow/Product.json"), testing::HasSubstr("Kestrow"));
    EXPECT_FALSE(Package::Current().Read("../packages.txt"));
}

TEST_F(TemplateTest, ALaterLoadNeverAnswersInsideTheCallAndKeepsTheNumber) {
    const int id = Template::Load("Base").Id();
    EXPECT_NE(Template::Load("Rules").Id(), id);
    int loaded = 0;
    _owner.Run(Template::LoadNextFrame("Base", _owner.Late([&](const Template& source) { loaded = source.Id(); })));
    EXPECT_EQ(loaded, 0);
    Step();
    EXPECT_EQ(loaded, id);
}

TEST_F(TemplateTest, OneThatNobodyHoldsIsReadAgainAfterAnUnloadAndKeepsTheNumber) {
    const int id = Template::Load("Base").Id();
    const Template held = Template::Load("Rules");
    _content.Write("second/Base.json", R"({ "name": "Again" })");
    EXPECT_EQ(Instantiate(Template::Load("Base"), Root())->Name, "Base");

    _application->UnloadUnusedAssets();
    EXPECT_EQ(Template::Load("Rules"), held);
    EXPECT_EQ(Template::Load("Base").Id(), id);
    EXPECT_EQ(Instantiate(Template::Load("Base"), Root())->Name, "Again");
}

TEST_F(TemplateTest, ANameThatIsTakenStaysWithTheFirstClass) {
    struct Other : Component {};
    const Registered<Other> other{"Probe"};
    EXPECT_THAT(Problems(), ElementsAre("two component classes are registered as Probe"));
    EXPECT_TRUE(Show(R"({ "Probe": {} })").Get<Probe>());
}

}  // namespace
}  // namespace Engine
