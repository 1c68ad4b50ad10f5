/*
 * Feeds the assets loader from a shared TestAssetsSetup. PackedFiles sorts the rows of a JSON file
 * into one map per quality, the lookups search the map of the current quality, and the list
 * download runs its callback before it returns. The setup is read anew on each call, so a change
 * to it shows in the next one.
 */
#include "tests/support/framework/TestAssetsGenerator.h"

#include "engine/base/Files.h"
#include "framework/core/utils/JsonText.h"

namespace Tessane {

TestAssetsSetup::Lists TestAssetsSetup::PackedFiles() {
    using Row = std::array<std::string, 4>;  // id, quality, name, short name
    // A missing file counts as an empty object and gives empty lists, not an error.
    const std::string text = ReadWholeFile(ProgramFolder() / "server/files_list.json").value_or("{}");
    Lists lists;
    for (const auto& [quality, rows] : Json::FromText<std::map<int, std::vector<Row>>>(text)) {
        for (const Row& row : rows) {
            const std::uint64_t id = std::stoull(row[0]);
            lists[static_cast<DeviceGraphicsQuality>(quality)][id] = {id, row[2], row[3]};
        }
    }
    return lists;
}

TestAssetsGenerator& TestAssetsGenerator::AddTo(SceneObject& parent, std::shared_ptr<TestAssetsSetup> setup) {
    SceneObject& object = parent.AddChild("Assets");
    object.Add<AssetBundleUnloadHelper>();
    auto& generator = object.Add<TestAssetsGenerator>();
    // The lookups dereference _setup, which is null until here, so none may run during Add.
    generator._setup = std::move(setup);
    return generator;
}

std::optional<AssetInfo> TestAssetsGenerator::Convert(std::uint64_t fileId, bool) const {
    // For a quality without a list, operator[] inserts an empty map, and the search finds nothing.
    const auto& files = _setup->Files[_setup->Quality];
    const auto file = files.find(fileId);
    return file == files.end() ? std::nullopt : std::optional(AssetInfo(fileId, file->second.Name));
}

AssetInfo TestAssetsGenerator::Convert(const std::string& shortName) const {
    // The map runs by ascending id, so of two files with the same short name the lower id wins.
    for (const auto& [id, file] : _setup->Files[_setup->Quality])
        if (file.ShortName == shortName) return {id, file.Name};
    return {};
}

void TestAssetsGenerator::DownloadQualityGraphicsList(DeviceGraphicsQuality quality,
                                                      Tessane::GraphicFilesHelper::ListCallback onDownloaded) {
    Tessane::GraphicFilesHelper::FileList list;
    for (const auto& [id, file] : _setup->Files[quality]) list[id] = {id, file.Name, static_cast<int>(quality)};
    onDownloaded(std::move(list));
}

}  // namespace Tessane
