/*
 * Takes pictures of the shared widgets and checks what is drawn. One test lays out a sheet of
 * sprites and widgets for each product, fills its bar and reads two pixels whose colour tells the
 * products apart. The other puts in a translation that does not fit its button and expects the
 * picture taking itself to report it.
 */
#include "engine/base/Files.h"
#include "framework/ui/bars/DynamicProgressBar.h"
#include "tests/support/client/ShellTest.h"

#include <gtest/gtest-spi.h>

namespace Velmora {
namespace {

// Positions are relative to the parent's centre with y growing upwards, so whatever is inside the
// Frame at [0, -32] lies 32 lower than written. The test below reads pixels at fixed places, which
// must move along when the Bar or the Button does.
constexpr std::string_view Sheet = R"({ "name": "Look", "anchorMin": [0, 0], "anchorMax": [1, 1], "children": [
  {"use": "Widgets/Background"},
  {"position": [0, 448], "size": [160, 180], "TessaneImage": {"_sprite": "Sprites/Logo"}},
  {"position": [-208, 448], "size": [96, 96], "TessaneImage": {"_sprite": "Sprites/DefaultAvatar"}},
  {"position": [208, 448], "size": [96, 96], "TessaneImage": {"_sprite": "Sprites/BotAvatar"}},
  {"position": [-252, 304], "size": [64, 64], "TessaneImage": {"_sprite": "Sprites/Energy"}},
  {"position": [-180, 304], "size": [64, 64], "TessaneImage": {"_sprite": "Sprites/Gem"}},
  {"position": [-108, 304], "size": [64, 64], "TessaneImage": {"_sprite": "Sprites/Experience"}},
  {"position": [-36, 304], "size": [64, 64], "TessaneImage": {"_sprite": "Sprites/Shield"}},
  {"position": [36, 304], "size": [64, 64], "TessaneImage": {"_sprite": "Sprites/AttackPoints"}},
  {"position": [108, 304], "size": [64, 64], "TessaneImage": {"_sprite": "Sprites/SeasonPoints"}},
  {"position": [180, 304], "size": [64, 64], "TessaneImage": {"_sprite": "Sprites/Clock"}},
  {"position": [252, 304], "size": [64, 64], "TessaneImage": {"_sprite": "Sprites/NoConnection"}},
  {"use": "Widgets/Frame", "position": [0, -32], "size": [576, 528], "children": [
    {"use": "Widgets/Title", "TextSetter": {"_textFormat": "Title"}},
    {"use": "Widgets/CloseButton"},
    {"use": "Widgets/Row", "position": [0, 104], "size": [512, 96]},
    {"use": "Widgets/Text", "position": [0, 120],
     "TextSetter": {"_textFormat": "Text in a row"}},
    {"use": "Widgets/Caption", "position": [0, 88],
     "TextSetter": {"_textFormat": "Caption"}},
    {"use": "Widgets/Badge", "position": [248, 144],
     "children": [{"name": "Text", "Label": {"_text": "3"}}]},
    {"use": "Widgets/Well", "position": [0, 8], "size": [512, 64]},
    {"use": "Widgets/AccentText", "position": [-160, 8],
     "TextSetter": {"_textFormat": "Accent"}},
    {"use": "Widgets/GainText", "position": [0, 8],
     "TextSetter": {"_textFormat": "+25"}},
    {"use": "Widgets/WarningText", "position": [160, 8],
     "TextSetter": {"_textFormat": "Warning"}},
    {"use": "Widgets/Bar", "position": [0, -64], "size": [512, 24]},
    {"use": "Widgets/Toggle", "position": [-208, -120], "Toggle": {"_isOn": true}},
    {"use": "Widgets/Slider", "position": [-40, -120], "size": [224, 64], "Slider": {"_value": 0.4}},
    {"use": "Widgets/Dropdown", "position": [168, -120], "size": [176, 56], "Dropdown": {"_options": ["Choice"]}},
    {"use": "Widgets/SecondaryButton", "position": [-128, -192],
     "children": [{"name": "Text", "Label": {"_text": "Secondary"}}]},
    {"use": "Widgets/Button", "position": [128, -192],
     "children": [{"name": "Text", "Label": {"_text": "Button"}}]} ] } ] })";

class LookTest : public ShellTest, public testing::WithParamInterface<std::string> {
protected:
    // GetParam is static and its value is set before the fixture is built, so it can be used here
    // although ShellTest is initialised before WithParamInterface.
    LookTest() : ShellTest(GetParam()) {}
};

TEST_P(LookTest, TheSharedWidgetsWearTheProductsAccent) {
    Step();
    Show(Sheet).GetBelow<DynamicProgressBar>()->SetupValue(0.6f, false);
    const Pixels picture = TakePicture(_product + "-look");
    // The bar spans -256 to 256 at y = -64 - 32 = -96, and 0.6 fills it up to about 51, so -100
    // lies in the filled part. The button's centre is (128, -224), and 40 is 88 to its left, clear
    // of the middle where its text stands.
    for (const Vector2 barAndButton : {Vector2{-100, -96}, {40, -224}}) {
        const Pixel accent = PixelAt(picture, barAndButton);
        EXPECT_EQ(accent.R > accent.B, _product == "velmora");
    }
}

using PicturesTest = ShellTest;

TEST_F(PicturesTest, AGermanTextThatIsTooLongFailsWithItsLabel) {
    std::string table = *ReadWholeFile(ProjectFolder() / "content/vl_translations.json");
    // Position 1 is just behind the table's opening brace, and the comma after the new entry joins
    // it to those already there. StartAgain comes afterwards so that the client starts with the
    // changed table.
    _content.Write("vl_translations.json",
                   table.insert(1, R"("T_AGREE": {"en": "OK", "de": "Vollkommen einverstanden"},)"));
    StartAgain();
    Step();
    Show(R"({"name": "Agree", "use": "Widgets/Button", "size": [120, 48],
             "children": [{"name": "Text", "TextSetter": {"_translationTag": "T_AGREE"}}]})");
    // The macro passes only if exactly one non-fatal failure occurs and its message contains this
    // text, so a second report would fail the test as well.
    EXPECT_NONFATAL_FAILURE(TakePictures("too-long"), R"(Agree.Text: "Vollkommen einverstanden" takes)");
}

INSTANTIATE_TEST_SUITE_P(Products, LookTest, testing::Values("velmora", "kestrow"));

}  // namespace
}  // namespace Velmora
