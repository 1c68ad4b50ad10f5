/*
 * Turns the bytes of a zip archive into loaded assets in two steps. ReadBundle unpacks the
 * archive, decodes sprites, checks that the other files hold JSON objects, and hands back a
 * failure as text. AssetBundle::Open then makes the bundle known to Resources and loads templates
 * and data through it by path. The kinds of data come from a table that RegisterAssetKind fills;
 * each data asset takes its type and reader from there, so Open needs no table.
 */
#include "engine/content/AssetBundle.h"

#include "engine/content/Resources.h"

#include <boost/json.hpp>
#include <zip.h>

namespace Engine {

namespace json = boost::json;

namespace {

struct DataKind {
    TypeKey Type;
    Fields::SettingsReader Read;
};

// Filled by static objects before main, and only read afterwards.
std::map<std::string, DataKind>& KnownKinds() {
    // Made on first use, so static objects in other source files can register whatever the order
    // of their construction.
    static std::map<std::string, DataKind> known;
    return known;
}

// Throws std::runtime_error with what is wrong, as do the functions below it.
class Archive {
public:
    explicit Archive(std::string_view bytes) {
        // The zero leaves the bytes with the caller: they are not copied and have to outlive the
        // archive.
        zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr);
        _zip.reset(source ? zip_open_from_source(source, ZIP_RDONLY, nullptr) : nullptr);
        if (_zip) return;
        // Only a successful open takes over the source; after a failed one it still has to be
        // freed here.
        zip_source_free(source);
        throw std::runtime_error("it is no zip archive");
    }

    // Reads to the end, whatever size the archive claims: only there the checksum is compared.
    std::string Read(const std::string& name) const {
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen(_zip.get(), name.c_str(), 0),
                                                                      zip_fclose);
        if (!file) throw std::runtime_error("it has no " + name);
        std::string bytes;
        char piece[16384];
        while (const zip_int64_t size = zip_fread(file.get(), piece, sizeof piece)) {
            // A read returns 0 at the end, which stops the loop, and a negative number on an
            // error, including a wrong checksum.
            if (size < 0) throw std::runtime_error(name + " is damaged");
            bytes.append(piece, size);
        }
        return bytes;
    }

private:
    // Discards instead of closing, since there is nothing to write back.
    std::unique_ptr<zip_t, decltype(&zip_discard)> _zip{nullptr, zip_discard};
};

json::object ParseObject(const std::string& text, const std::string& file) {
    json::error_code error;
    json::value value = json::parse(text, error, {}, {.max_depth = 128});
    // After a parse error the value is null, so this one test covers both broken text and JSON of
    // another kind.
    if (!value.is_object()) throw std::runtime_error(file + " holds no JSON object");
    return std::move(value.get_object());
}

std::string TextOf(const json::value& entry, const std::string& key) {
    const json::value* text = entry.is_object() ? entry.get_object().if_contains(key) : nullptr;
    if (!text || !text->is_string()) throw std::runtime_error("bundle.json lists an asset without a " + key);
    return std::string(text->get_string());
}

// Needs an entry already known to be an object, which the TextOf calls in ReadAsset make sure of.
// A list with fewer than four numbers throws, and ReadBundle turns that into its error.
std::optional<Rect> PlaceOf(const json::value& entry) {
    const json::value* place = entry.get_object().if_contains("place");
    if (!place) return std::nullopt;
    const auto edge = [&](int index) { return place->at(index).to_number<float>(); };
    return Rect{{edge(0), edge(1)}, {edge(2), edge(3)}};
}

BundleAsset ReadAsset(const Archive& archive, const json::value& entry) {
    BundleAsset asset;
    asset.Name = TextOf(entry, "name");
    asset.Kind = TextOf(entry, "kind");
    if (asset.Kind == "sprite") {
        auto pixels = DecodePngPixels(archive.Read(asset.Name + ".png"));
        if (!pixels) throw std::runtime_error(asset.Name + ".png is no whole PNG");
        asset.Sprite = std::make_shared<const Picture>(std::move(*pixels), PlaceOf(entry));
        return asset;
    }
    // A template keeps a null DataType, and by that Open tells it from data.
    if (asset.Kind != "template") {
        const auto kind = KnownKinds().find(asset.Kind);
        if (kind == KnownKinds().end()) throw std::runtime_error(asset.Name + " is of the unknown kind " + asset.Kind);
        asset.DataType = kind->second.Type;
        asset.ReadData = kind->second.Read;
    }
    asset.Text = archive.Read(asset.Name + ".json");
    ParseObject(asset.Text, asset.Name + ".json");  // so that opening cannot fail
    return asset;
}

}  // namespace

void RegisterAssetKind(std::string name, TypeKey type, Fields::SettingsReader read) {
    // A second registration under the same name replaces the first.
    KnownKinds()[std::move(name)] = {type, read};
}

BundleContent ReadBundle(std::string_view bytes) {
    try {
        const Archive archive(bytes);
        json::object manifest = ParseObject(archive.Read("bundle.json"), "bundle.json");
        // The index operator adds a null member when there is none, so a missing list and one of
        // the wrong kind both end as a null pointer here.
        const json::array* entries = manifest["assets"].if_array();
        if (!entries) throw std::runtime_error("bundle.json has no list of assets");
        BundleContent content;
        for (const json::value& entry : *entries) content.Assets.push_back(ReadAsset(archive, entry));
        return content;
    } catch (const std::exception& fault) {
        // One bad asset rejects the whole bundle: those read before it are dropped.
        return {{}, fault.what()};
    }
}

std::shared_ptr<const AssetBundle> AssetBundle::Open(std::string name, BundleContent content) {
    const auto bundle = std::make_shared<AssetBundle>(AssetBundle{std::move(name), std::move(content.Assets)});
    Resources& resources = Resources::Current();
    // Resources holds bundles weakly, so only the callers keep them alive; entries of those that
    // are gone are swept out here.
    std::erase_if(resources._bundles, [](const auto& known) { return known.expired(); });
    // At the front, so the newest bundle comes first among those of one name. It has to be listed
    // before the loop, which loads its assets by path.
    resources._bundles.insert(resources._bundles.begin(), bundle);

    // Each is loaded by its path, since another asset may have needed and loaded it already.
    for (BundleAsset& asset : bundle->Assets) {
        // An asset "Chest" in a bundle "Shop" is loaded as "Shop/Chest".
        const std::string path = bundle->Name + "/" + asset.Name;
        if (asset.DataType)
            asset.Data = resources.LoadSettings(path, asset.DataType, asset.ReadData);
        else if (!asset.Sprite)
            asset.Template = Template::Load(path);
    }
    return bundle;
}

const BundleAsset* AssetBundle::Find(std::string_view name) const {
    // The first match counts if the manifest repeats a name. The pointer is good for as long as
    // the bundle is held.
    const auto found = std::ranges::find(Assets, name, &BundleAsset::Name);
    return found == Assets.end() ? nullptr : &*found;
}

}  // namespace Engine
