// People copy the templates of docs/widgets.md, so each of them must work.
#include "engine/base/Files.h"
#include "engine/content/Registered.h"
#include "framework/ui/panels/GamePanel.h"
#include "framework/ui/tutorial/TutorialTag.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/TestLocalization.h"

#include <fstream>

namespace Tessane {
namespace {

// What the page takes from the game.
class GiftPreviewPopup : public GamePanel {};
class GiftSlot : public Component {};
class GameTutorialTag : public TutorialTag {};

const Registered<GiftPreviewPopup> popup;
const Registered<GiftSlot> slot;
// Registered by an explicit name, so templates reach this class as TutorialTag.
const Registered<GameTutorialTag> tag{"TutorialTag"};

std::vector<std::string> JsonBlocksOf(const std::string& page) {
    constexpr std::string_view opening = "```json\n";
    std::vector<std::string> blocks;
    for (auto at = page.find(opening); at != std::string::npos; at = page.find(opening, at)) {
        at += opening.size();
        // If the closing fence is missing, find gives npos and substr takes the rest of the page.
        blocks.push_back(page.substr(at, page.find("```", at) - at));
    }
    return blocks;
}

using WidgetsPageTest = FrameworkTest;

TEST_F(WidgetsPageTest, EveryTemplatePassesTheCheckAndPlays) {
    const auto blocks = JsonBlocksOf(ReadWholeFile(ProjectFolder() / "docs/widgets.md").value());
    // With no blocks found, the loop below would pass without testing anything.
    ASSERT_THAT(blocks, testing::Not(testing::IsEmpty()));
    const TemporaryFolder content;
    ApplicationOptions options = TestOptions(_data);
    options.ExtraContent = {content.Path()};
    // The extra folder is an option of the application, so a new one is made and started by hand
    // before anything is shown.
    _application.emplace(options);
    Start(&AddInitializer<TestInitializer>);
    TestLocalization localization;
    localization.Add("T_TERMS", "Terms");

    for (const std::string& block : blocks) {
        // Adds the block's text to a failure message, since all blocks share the name Sample.
        SCOPED_TRACE(block);
        // The stream is a temporary and closes at the end of this statement, so the file is
        // complete before Check reads it. Each block overwrites the one before.
        std::ofstream(content.Path() / "Sample.json") << block;
        EXPECT_THAT(Resources::Current().Check("Sample"), testing::IsEmpty());
        SceneObject& canvas = Show(R"({ "Canvas": {}, "children": [ { "use": "Sample" } ] })");
        StepFrames(2);
        // Destroyed before the problems are read, so that those from tearing down count too.
        canvas.Destroy();
        EXPECT_THAT(Problems(), testing::IsEmpty());
    }
}

}  // namespace
}  // namespace Tessane
