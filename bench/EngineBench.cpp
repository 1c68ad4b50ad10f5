// What a crowded screen costs: a frame, its picture, a row of a list, the memory of an object.
#include "bench/Budget.h"
#include "bench/OptionsWith.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/content/Registered.h"
#include "engine/platform/Application.h"
#include "engine/text/Label.h"
#include "tests/support/engine/TemporaryFolder.h"

#include <malloc.h>

namespace Engine {

namespace {

// A row as a game would have it: three parts filled from code, and a button that calls Collect.
class GiftRow : public Component {
public:
    void Setup(int number, const Sprite& face) {
        _name->SetText(fmt::format("Player {}", number));
        _amount->SetText(fmt::format("+{}", number));
        _face->SetSprite(face);
    }
    void Collect() { Object().SetActive(false); }

private:
    // These names are the keys under "GiftRow" in RowText, whose values name the objects to look
    // for.
    Ref<Label> _name = Field("_name"), _amount = Field("_amount");
    Ref<Image> _face = Field("_face");
};
// The template knows the component and its "GiftRow.Collect" only by name, so both have to be
// registered before RowText is used.
const Registered<GiftRow> registered{{"Collect", &GiftRow::Collect}};

// The row itself, Frame, Face, Name, Amount, Collect and Text. It has to follow RowText, since the
// memory of an object is worked out with it.
constexpr int ObjectsInRow = 7;
constexpr std::string_view RowText = R"({
    "name": "GiftRow", "size": [600, 90], "Image": {"_color": "#334455"},
    "GiftRow": {"_name": "Name", "_amount": "Amount", "_face": "Face"},
    "children": [
        {"name": "Frame", "position": [-250, 0], "size": [76, 76], "Image": {"_color": "#ccaa44"}, "children": [
            {"name": "Face", "size": [70, 70], "Image": {}}]},
        {"name": "Name", "position": [-90, 0], "size": [200, 40], "Label": {"_fontSize": 26}},
        {"name": "Amount", "position": [70, 0], "size": [100, 40], "Label": {"_color": "#ffdd55"}},
        {"name": "Collect", "position": [220, 0], "size": [140, 60], "Image": {"_color": "#3c7dd9"},
         "Button": {"_onClick": "GiftRow.Collect"}, "children": [
            {"name": "Text", "size": [140, 60], "Label": {"_text": "Collect"}}]}]})";

struct Stage {
    // A grid of a thousand small pictures, each with a text of its own.
    void Crowd(benchmark::State& state) {
        // A cell has two elements, its own picture and the text of its child, so 1000 cells make
        // the 2000 that are checked below.
        const Template cell = Template::Parse("cell", R"({"Image": {"_color": "#334d80"}, "children": [
            {"anchorMin": [0, 0], "anchorMax": [1, 1], "Label": {"_fontSize": 12}}]})");
        Content.SetSize(DesignSize);
        auto& grid = Content.Add<LayoutGroup>();
        grid.Direction = LayoutDirection::Grid;
        grid.CellSize = {24, 26};
        grid.Spacing = 1;
        for (int i = 0; i < 1000; ++i) {
            const Ref<SceneObject> copy = Instantiate(cell, Content);
            copy->GetBelow<Label>()->SetText(std::to_string(i));
            copy->SetActive(true);
        }
        // One frame sets out the grid before the elements are counted, and keeps that first layout
        // out of the timed rounds.
        App.Step();
        if (Display::Current().Elements().size() != 2000) state.SkipWithError("not all elements are in sight");
    }

    // The row is set up before it is made active, and its instance id gives each copy other texts.
    void AddRow() {
        const Ref<SceneObject> copy = Instantiate(Row, Content);
        copy->Get<GiftRow>()->Setup(copy->InstanceId(), Face);
        copy->SetActive(true);
    }

    TemporaryFolder Data;
    // The order of members matters: the application needs the folder, and the scene that Content
    // is added to needs the application.
    Application App{OptionsWith(Data)};
    SceneObject& Content = Scene::Current().Root().AddChild("Content");
    Template Row = Template::Parse("row", RowText);
    Sprite Face = MakeSprite(Pixels(70, 70));
};

void SceneAndLayoutOf2000Elements(benchmark::State& state) {
    Stage stage;
    stage.Crowd(state);
    TimeAgainstBudget(state, 0.5, [&] { stage.App.Step(); });
}
BENCHMARK(SceneAndLayoutOf2000Elements)->Unit(benchmark::kMillisecond);

// The whole frame, and reading the pixels back on top of it.
void SoftwarePictureOf2000Elements(benchmark::State& state) {
    Stage stage;
    stage.Crowd(state);
    Window::Current().Capture();  // the first one also sets the texts
    TimeAgainstBudget(state, 12, [&] {
        stage.App.Step();
        benchmark::DoNotOptimize(Window::Current().Capture());
    });
}
BENCHMARK(SoftwarePictureOf2000Elements)->Unit(benchmark::kMillisecond);

void CopyAndSetUpRowOf7Objects(benchmark::State& state) {
    Stage stage;
    // Takes away the row that was just added, the last child, and steps a frame. Each round thus
    // starts with no rows, and none of this is counted.
    const auto dropRow = [&] {
        stage.Content.Children().back()->Destroy();
        stage.App.Step();
    };
    TimeAgainstBudget(
        state, 0.05, [&] { stage.AddRow(); }, dropRow);
}
BENCHMARK(CopyAndSetUpRowOf7Objects)->Unit(benchmark::kMillisecond);

// Counts an object with its components, before any text has been drawn.
void MemoryOfAnObject(benchmark::State& state) {
    Stage stage;
    // One row comes before the first reading, so that what is set up only once does not count as
    // memory of the objects.
    stage.AddRow();
    // The bytes that malloc has handed out and not got back. All the rows stay alive, so the
    // difference is what they hold.
    const std::size_t before = mallinfo2().uordblks;
    for ([[maybe_unused]] auto round : state) stage.AddRow();
    const auto bytes = static_cast<double>(mallinfo2().uordblks - before);
    // 250 rows of 7 are 1750 objects, so the budget is reached at 2.1 million bytes.
    ReportBudget(state, bytes / static_cast<double>(state.iterations() * ObjectsInRow), 1200, "bytes");
}
BENCHMARK(MemoryOfAnObject)->Iterations(250)->Unit(benchmark::kMillisecond);

}  // namespace

}  // namespace Engine
