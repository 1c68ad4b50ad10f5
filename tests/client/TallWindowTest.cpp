/*
 * Opens the hero, hero edit and shop screens in a 640 x 1136 and a 1080 x 2400 window, and checks
 * that the picture behind each stage covers it in height and width.
 */
#include "client/shell/panels/PanelsManager.h"
#include "engine/canvas/Window.h"
#include "framework/assets/AssetImage.h"
#include "tests/support/client/ShellTest.h"

namespace Velmora {
namespace {

struct TallWindowTest : ShellTest {
    TallWindowTest() : ShellTest("kestrow") {}

    // What keeps its proportions is as high as its object, or less.
    void ExpectToFill(std::string_view frame, std::string_view picture) {
        // The object can be shown before its sprite is there, and the size read below needs the
        // sprite.
        ASSERT_TRUE(WaitUntil([&] { return IsShown(picture) && Find(picture)->Get<AssetImage>()->GetSprite(); }));
        const Engine::Rect wanted = Find(frame)->WorldBounds(), object = Find(picture)->WorldBounds();
        const Vector2 shape = Find(picture)->Get<AssetImage>()->GetSprite()->Size();
        EXPECT_TRUE(object.Min.Y <= wanted.Min.Y && object.Max.Y >= wanted.Max.Y) << picture;
        // The drawn width follows from the height: a 1000 x 2000 sprite in an object 2400 high
        // comes out 1200 wide, enough for a frame of 1080.
        EXPECT_GE(object.Size().Y * shape.X / shape.Y, wanted.Size().X) << picture;
    }
};

TEST_F(TallWindowTest, PicturesReachTheEndsOfTheirStage) {
    GoHome();
    for (const Vector2 size : {Vector2{640, 1136}, Vector2{1080, 2400}}) {
        Engine::Window::Current().Resize(size);
        PanelsManager::Show(PanelType::Hero);
        ExpectToFill("MyHeroOnStage/Inside", "MyHeroOnStage/Backdrop/Picture");
        PanelsManager::Show(PanelType::HeroEdit);
        ExpectToFill("HeroEdit/Stage", "HeroEdit/Backdrop/Picture");
        PanelsManager::Show(PanelType::Shop);
        ASSERT_TRUE(StepUntilShown("ChestSlot"));
        StepSeconds(0.5);  // its opening takes no taps
        ScrollTo("ChestSlot");
        Tap("ChestSlot");
        ExpectToFill("ChestPreview", "Vault");
        PanelsManager::GetShowedPanel(PanelType::ChestPreviewPanel)->Close();
    }
}

}  // namespace
}  // namespace Velmora
