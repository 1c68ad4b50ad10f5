// pack_bundles SOURCES TARGET: makes the files that the servers hand out (TARGET/server) and those that are shipped
// with the game (TARGET/package) from the sources in content/assets. See docs/assets.md.
//
// Equal sources must give equal bytes: a file is named by its MD5, and a new name makes every player download it.
// TARGET/packed keeps the results for the next run, which draws only what has changed.
#include "engine/base/Files.h"
#include "engine/base/ParseColor.h"
#include "engine/canvas/EncodePng.h"
#include "engine/canvas/Svg.h"
#include "framework/assets/AssetNameRules.h"
#include "framework/core/utils/Crypto.h"
#include "framework/core/utils/Packer.h"
#include "programs/packing/Drawing.h"

#include <atomic>
#include <boost/json.hpp>
#include <fmt/format.h>
#include <future>
#include <map>
#include <memory>
#include <set>
#include <thread>

namespace {

namespace fs = std::filesystem;
namespace json = boost::json;
using namespace Tessane;
using Packing::Drawing;

constexpr int Qualities[] = {50, 75, 100}, ShippedQuality = 50;
constexpr int IconSide = 192;

struct Source {
    std::string Name;
    fs::path Path;
    std::int64_t Id = 0;
    bool IsShipped = false;
    std::optional<Engine::Color> IconColor{};  // of an icon, whose path is that of its drawing
};

void Require(bool condition, const std::string& fault) {
    if (!condition) throw std::runtime_error(fault);
}

// Puts the name in front of whatever goes wrong.
template <class Work>
auto Naming(const std::string& name, Work work) {
    try {
        return work();
    } catch (const std::exception& fault) {
        throw std::runtime_error(name + ": " + fault.what());
    }
}

std::string Read(const fs::path& file) {
    auto bytes = Engine::ReadWholeFile(file);
    Require(bytes.has_value(), "there is no file " + file.filename().string());
    return std::move(*bytes);
}

bool IsGoodName(const std::string& name) {
    return name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") == name.npos &&
           ("_" + name + "_").find("__") == name.npos && !AssetNameRules::GetHash("_" + name);
}

// "Of": "scout" is the drawing "scout/scout".
void ReadIconRow(const json::object& fields, const fs::path& folder, Source& icon) {
    const std::string of(fields.at("Of").as_string());
    icon.Path = folder / ((of.find('/') == of.npos ? of + "/" + of : of) + ".svg");
    const json::value* color = fields.if_contains("Color");
    icon.IconColor = color ? Engine::ParseColor(color->as_string()) : Engine::Color{};
    Require(icon.IconColor.has_value(), "its Color is no colour like #ffcc00");
}

std::vector<Source> FindSources(const fs::path& folder) {
    const fs::path tableFile = folder / "assets.json";
    const json::object table = Naming("assets.json", [&] { return json::parse(Read(tableFile)).as_object(); });
    std::map<std::string, fs::path> paths;
    for (const fs::path& path : fs::directory_iterator(folder)) {
        if (path == tableFile || path.filename().string().starts_with('.')) continue;
        const std::string name = fs::is_directory(path) ? path.filename() : path.stem();
        Require(table.contains(name), name + ": it has no row in assets.json");
        Require(paths.emplace(name, path).second, name + ": two sources have this name");
    }

    std::vector<Source> sources;
    std::set<std::int64_t> ids;
    for (const auto& row : table) {
        const std::string name = row.key();
        Naming(name, [&] {
            Require(IsGoodName(name), "a name is made of lower-case letters, digits and single underscores");
            const json::object& fields = row.value().as_object();
            const bool isIcon = fields.contains("Of");
            Require(paths.contains(name) != isIcon, isIcon ? "it has a source and an Of" : "there is no such source");
            const json::value *id = fields.if_contains("Id"), *shipped = fields.if_contains("Shipped");
            Require(id && id->is_int64() && id->get_int64() > 0, "it needs an Id above 0");
            Require(ids.insert(id->get_int64()).second, fmt::format("the id {} is used twice", id->get_int64()));
            sources.push_back({name, paths[name], id->get_int64(), shipped && shipped->as_bool()});
            if (isIcon) ReadIconRow(fields, folder, sources.back());
        });
    }
    return sources;
}

// A drawing at that percentage of its width; a PNG as it is.
std::string PngOf(const fs::path& file, int quality) {
    std::string bytes = Read(file);
    if (file.extension() == ".png") return bytes;
    const auto drawing = Engine::Svg::Parse(bytes);
    Require(drawing.has_value(), file.filename().string() + " cannot be drawn");
    const auto pixels = [&](float units) { return std::max(1, static_cast<int>(units) * quality / 100); };
    return Engine::EncodePng(drawing->Rasterize(pixels(drawing->Size().X), pixels(drawing->Size().Y)).ToPixels());
}

// Adds the drawing's library, then its pieces and the whole of it.
void AddDrawing(const fs::path& folder, const std::string& name, int quality, ZipWriter& archive, json::array& assets) {
    const Drawing drawing(Read(folder / (name + ".svg")));
    const auto addSprite = [&](const std::string& piece, const Drawing::Cut& cut) {
        archive.CreateZipEntry(name + "." + piece + ".png", Engine::EncodePng(cut.Pixels),
                               CompressionLevel::NoCompression);
        const json::array place{cut.Place.Min.X, cut.Place.Min.Y, cut.Place.Max.X, cut.Place.Max.Y};
        assets.push_back(json::object{{"name", name + "." + piece}, {"kind", "sprite"}, {"place", place}});
    };
    assets.push_back(json::object{{"name", name}, {"kind", "SpriteLibrary"}});
    json::object sprites;
    for (const std::string& piece : drawing.PieceNames()) {
        addSprite(piece, drawing.Piece(piece, quality));
        sprites[piece] = fmt::format("{}/{}.{}", folder.filename().string(), name, piece);
    }
    addSprite("Whole", drawing.Whole(quality));
    archive.CreateZipEntry(name + ".json", json::serialize(json::object{{"_sprites", sprites}}),
                           CompressionLevel::Optimal);
}

std::string BundleOf(const fs::path& folder, int quality) {
    const json::value manifest = json::parse(Read(folder / "bundle.json"));
    ZipWriter archive;
    json::array assets;
    for (const json::value& asset : manifest.at("assets").as_array()) {
        const std::string name(asset.at("name").as_string()), kind(asset.at("kind").as_string());
        if (kind == "drawing") {
            Naming(name + ".svg", [&] { AddDrawing(folder, name, quality, archive, assets); });
            continue;
        }
        assets.push_back(asset);
        if (kind == "sprite") {
            const fs::path drawing = folder / (name + ".svg");
            archive.CreateZipEntry(name + ".png",
                                   PngOf(fs::exists(drawing) ? drawing : folder / (name + ".png"), quality),
                                   CompressionLevel::NoCompression);
        } else {
            archive.CreateZipEntry(name + ".json", Read(folder / (name + ".json")), CompressionLevel::Optimal);
        }
    }
    archive.CreateZipEntry("bundle.json", json::serialize(json::object{{"assets", assets}}), CompressionLevel::Optimal);
    return std::move(archive).Finish();
}

std::string Pack(const Source& source, int quality) {
    if (source.IconColor)
        return Engine::EncodePng(Drawing(Read(source.Path)).Icon(IconSide * quality / 100, *source.IconColor));
    if (fs::is_directory(source.Path)) return BundleOf(source.Path, quality);
    Require(source.Path.extension() == ".svg" || source.Path.extension() == ".png",
            "it is neither a folder, an SVG nor a PNG");
    return PngOf(source.Path, quality);
}

std::string FileNameOf(const Source& source, const std::string& bytes) {
    const std::string stem = source.Name + "_" + Crypto::GenerateMd5(bytes);
    return fs::is_directory(source.Path) ? "a_" + stem + ".client3d" : "i_" + stem + ".png";
}

// Covers all that goes into the packed files of a source, this program included.
std::string FingerprintOf(const Source& source) {
    static const std::string program = Crypto::GenerateMd5(Read("/proc/self/exe"));
    const Engine::Color color = source.IconColor.value_or(Engine::Color{-1});
    std::string all = fmt::format("{} {} {} {} {}", program, source.Name, color.R, color.G, color.B);
    const auto files = fs::is_directory(source.Path) ? std::set<fs::path>(fs::directory_iterator(source.Path), {})
                                                     : std::set{source.Path};
    for (const fs::path& file : files)
        if (!fs::is_directory(file)) all += " " + file.filename().string() + " " + Crypto::GenerateMd5(Read(file));
    return Crypto::GenerateMd5(all);
}

struct PackedFile {
    const Source* Of;
    int Quality;
    std::string KeptAs{}, Bytes{};
};

// All sources in each quality, on all cores.
std::vector<PackedFile> PackEach(const std::vector<Source>& sources, const fs::path& target) {
    std::vector<PackedFile> files;
    for (const int quality : Qualities)
        for (const Source& source : sources) files.push_back({&source, quality});

    std::atomic<int> left = static_cast<int>(files.size());
    const auto work = [&] {
        for (int at; (at = --left) >= 0;) {  // the largest are last
            PackedFile& file = files[at];
            Naming(file.Of->Name, [&] {
                file.KeptAs = fmt::format("packed/{}_{}", FingerprintOf(*file.Of), file.Quality);
                const auto former = Engine::ReadWholeFile(target / file.KeptAs);
                file.Bytes = former ? *former : Pack(*file.Of, file.Quality);
            });
        }
    };
    std::vector<std::future<void>> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::async(std::launch::async, work);
    for (auto& worker : workers) worker.get();
    return files;
}

void PackAll(const fs::path& sourceFolder, const fs::path& target) {
    std::map<std::string, std::string> files;
    std::map<int, json::array> lists;
    json::array shipped;
    const std::vector<Source> sources = FindSources(sourceFolder);
    for (const auto& [source, quality, keptAs, bytes] : PackEach(sources, target)) {
        const std::string name = FileNameOf(*source, bytes);
        files[keptAs] = files["server/assets/" + name] = bytes;
        lists[quality].push_back(json::array{source->Id, quality, name, source->Name});
        if (!source->IsShipped || quality != ShippedQuality) continue;
        files["package/bundles_included/" + name] = bytes;
        shipped.push_back(json::object{{"Id", source->Id}, {"Quality", quality}, {"FileName", name}});
    }
    files["package/bundles_included.json"] = json::serialize(shipped);
    json::object all;
    for (auto& [quality, list] : lists) all[std::to_string(quality)] = std::move(list);
    files["server/files_list.json"] = json::serialize(all);

    fs::remove_all(target / "packed");
    fs::remove_all(target / "server/assets");
    fs::remove_all(target / "package/bundles_included");
    for (const auto& [path, bytes] : files) {
        Engine::SaveFileSafely(target / path, bytes, target);
        fs::permissions(target / path, fs::perms::group_read | fs::perms::others_read, fs::perm_options::add);
    }
}

}  // namespace

int main(int count, char** arguments) {
    try {
        Require(count == 3, "usage: pack_bundles SOURCES TARGET");
        PackAll(arguments[1], arguments[2]);
        return 0;
    } catch (const std::exception& fault) {
        fmt::print(stderr, "pack_bundles: {}\n", fault.what());
        return 1;
    }
}
