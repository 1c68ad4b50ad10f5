// Every template and settings file that the products bring along is read with the whole game's components at hand.
#include "client/shell/panels/PanelType.h"
#include "engine/base/Files.h"
#include "engine/base/Names.h"
#include "engine/content/AssetBundle.h"
#include "engine/content/Registered.h"
#include "framework/assets/AssetNameRules.h"
#include "tests/support/engine/EngineTest.h"

#include <set>

namespace Velmora {
namespace {

namespace fs = std::filesystem;

// The resources' paths as one product sees them: its own files, and those that belong to no product.
std::set<std::string> ResourcesOf(const std::string& product) {
    const fs::path content = ProjectFolder() / "content";
    std::set<std::string> paths;
    for (const auto& file : fs::recursive_directory_iterator(content)) {
        if (file.path().extension() != ".json") continue;
        const fs::path path = file.path().lexically_relative(content).replace_extension();
        const fs::path top = *path.begin();
        if (top == "assets") continue;            // sources: they are checked in their packed form
        if (path == "vl_translations") continue;  // no template: it has a test of its own
        if (top == "DevTools") continue;          // its components lie in the layer above, and so does its check
        if (top == product)
            paths.insert(path.lexically_relative(top));
        else if (!fs::exists(content / top / "Product.json"))
            paths.insert(path);
    }
    return paths;
}

std::shared_ptr<const AssetBundle> Open(const fs::path& file) {
    BundleContent content = ReadBundle(ReadWholeFile(file).value_or(""));
    EXPECT_EQ(content.Error, "") << file;
    return AssetBundle::Open(Tessane::AssetNameRules::GetAssetBundleName(file.filename()), std::move(content));
}

// Every template may count on the assets of "ui_shared", which is held for the whole run.
std::shared_ptr<const AssetBundle> OpenShared() {
    for (const fs::path& file : fs::directory_iterator(ProgramFolder() / "package/bundles_included"))
        if (Tessane::AssetNameRules::GetAssetBundleName(file.filename()) == "ui_shared") return Open(file);
    return nullptr;
}

class ContentTest : public EngineTest, public testing::WithParamInterface<const char*> {};

TEST_P(ContentTest, HasNoFaults) {
    ApplicationOptions options = TestOptions(_data);
    options.Product = GetParam();
    options.ExtraContent.clear();
    _application.emplace(options);

    const auto shared = OpenShared();
    const std::set<std::string> paths = ResourcesOf(GetParam());
    EXPECT_TRUE(paths.contains("Scene"));
    for (const std::string& path : paths)
        for (const std::string& fault : Resources::Current().Check(path)) ADD_FAILURE() << fault;
    EXPECT_THAT(RegistrationFaults(), testing::IsEmpty());
}

TEST(ScreensContentTest, EveryScreenHasItsTemplate) {
    std::set<std::string> paths = ResourcesOf("velmora");
    paths.merge(ResourcesOf("kestrow"));  // each has a screen for mounts that the other never opens
    for (int number = 1; number <= static_cast<int>(LastPanelType()); ++number) {
        const auto type = static_cast<PanelType>(number);
        if (type == PanelType::TournamentBattleSummary) continue;  // such a battle's result opens BattleSummary
        EXPECT_TRUE(paths.contains("Panels/" + NameOf(type))) << NameOf(type);
    }
}

using PackedContentTest = EngineTest;

TEST_F(PackedContentTest, HasNoFaults) {
    const auto shared = OpenShared();
    ASSERT_TRUE(shared);
    for (const fs::path& file : fs::directory_iterator(ProgramFolder() / "server/assets")) {
        if (file.extension() == ".png") {
            EXPECT_TRUE(DecodePng(ReadWholeFile(file).value_or(""))) << file;
            continue;
        }
        const auto bundle = Open(file);
        for (const BundleAsset& asset : bundle->Assets) {
            if (asset.Sprite) continue;
            EXPECT_THAT(Resources::Current().Check(bundle->Name + "/" + asset.Name), testing::IsEmpty());
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Products, ContentTest, testing::Values("velmora", "kestrow"));

}  // namespace
}  // namespace Velmora
