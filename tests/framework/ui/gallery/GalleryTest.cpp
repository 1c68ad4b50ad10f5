// All parts that have a look, in one picture: gallery.png, beside the test program. For one section alone,
// --gtest_filter='*GallerySection*/Bars' writes gallery-Bars.png.
#include "engine/base/Files.h"
#include "engine/content/Registered.h"
#include "tests/support/engine/Pictures.h"
#include "tests/support/framework/FrameworkTest.h"

#include <set>

namespace Tessane {
namespace {

constexpr Vector2 GallerySize{2880, 1136};

// Each JSON file in the folder is a section, named by the file without its extension. The set
// sorts the names, as a directory is read in no fixed order.
std::set<std::string> SectionNames() {
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(ProjectFolder() / "tests/content/Gallery"))
        if (file.path().extension() == ".json") names.insert(file.path().stem());
    return names;
}

class GalleryTest : public FrameworkTest {
protected:
    GalleryTest() { UseCanvas(GallerySize); }

    void UseCanvas(Vector2 size) {  // wider than the game's
        Window::Current().Resize(size);
        Root().Placement.Size = size;
    }
};

TEST_F(GalleryTest, PlaysOneSecondWithoutAFault) {
    EXPECT_THAT(Resources::Current().Check("Gallery"), testing::IsEmpty());
    EXPECT_THAT(RegistrationFaults(), testing::IsEmpty());
    const SceneObject& gallery = Show(R"({ "use": "Gallery" })");
    std::set<std::string> shown;
    for (const auto& section : gallery.Children()) shown.insert(section->Name);
    // Fails for a section file that the gallery leaves out, and for a child that has no file.
    EXPECT_EQ(shown, SectionNames());
    StepSeconds(1);
    TakePicture("gallery");
}

class GallerySectionTest : public GalleryTest, public testing::WithParamInterface<std::string> {};

TEST_P(GallerySectionTest, PlaysAlone) {
    const std::string path = "Gallery/" + GetParam();
    EXPECT_THAT(Resources::Current().Check(path), testing::IsEmpty());
    // The anchors stretch this canvas over the root, so it follows the resizing below.
    SceneObject& canvas =
        Show(R"({ "anchorMin": [0, 0], "anchorMax": [1, 1], "Canvas": {}, "Camera": { "_background": "#141a26" } })");
    const Ref<SceneObject> section = Instantiate(Template::Load(path), canvas);
    // The width is known only once the section is instantiated. The canvas becomes as wide as the
    // section but never narrower than DesignSize, and gets its size before the section is
    // activated.
    UseCanvas({std::max(section->Placement.Size.X, DesignSize.X), DesignSize.Y});
    section->SetActive(true);
    StepSeconds(1);
    TakePicture("gallery-" + GetParam());
}

// The names are read before any fixture exists. They become parts of test names, where gtest takes
// only letters, digits and underscores, so section files must be named accordingly.
INSTANTIATE_TEST_SUITE_P(Sections, GallerySectionTest, testing::ValuesIn(SectionNames()),
                         [](const auto& section) { return section.param; });

}  // namespace
}  // namespace Tessane
