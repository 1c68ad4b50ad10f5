/*
 * Turns JSON text into templates, and templates into scene objects. Load finds a template in a
 * bundle, among the known ones or on disk, and Parse resolves `use` and "as" once, so that the
 * kept tree is ready to copy. Instantiate walks that tree with Fill, which makes objects and
 * components while their references are put off, and connects these when the whole copy stands. A
 * Reading surrounds both steps and ties faults and references to the right file and object.
 */
#include "engine/content/Template.h"

#include "engine/base/Console.h"
#include "engine/base/Files.h"
#include "engine/content/AssetBundle.h"
#include "engine/content/Reading.h"
#include "engine/content/Registered.h"
#include "engine/content/Resources.h"

#include <fmt/format.h>

namespace Engine {

namespace json = boost::json;

namespace {

const json::value* NameOfNode(const json::value& node) {
    return node.is_object() ? node.get_object().if_contains("name") : nullptr;
}

// What stands in `over` goes on top of `base`. Children with the same name become one.
void Merge(json::value& base, const json::value& over) {
    // Anything but two objects is replaced whole, so a null or a list in `over` wins entirely.
    // Lists of children are the exception below.
    if (!base.is_object() || !over.is_object()) {
        base = over;
        return;
    }
    for (const auto& [key, value] : over.get_object()) {
        // A key that `base` lacks is added as null, which Merge then replaces.
        json::value& target = base.get_object()[key];
        if (key != "children" || !target.is_array() || !value.is_array()) {
            Merge(target, value);
            continue;
        }
        json::array& children = target.get_array();
        for (const json::value& child : value.get_array()) {
            // Children Icon and Text with Text and Glow on top give Icon, the merged Text, and
            // Glow. A child without a name matches none and is appended.
            const auto same = std::find_if(children.begin(), children.end(), [&](const json::value& known) {
                return NameOfNode(known) && NameOfNode(child) && *NameOfNode(known) == *NameOfNode(child);
            });
            if (same != children.end())
                Merge(*same, child);
            else
                children.push_back(child);
        }
    }
}

// Puts the used template in the place of each `use`.
void Expand(json::value& value) {
    if (value.is_array())
        for (json::value& item : value.get_array()) Expand(item);
    if (!value.is_object()) return;
    // Goes inwards first, so what is merged below holds no `use` of its own any more.
    for (auto& member : value.get_object()) Expand(member.value());
    const json::value* used = value.get_object().if_contains("use");
    if (!used) return;

    const Template source = Fields::Make<Template>(*AsValue(used));
    // A copy, because the used template's tree is shared with others. If it couldn't be loaded,
    // the members beside `use` still remain.
    json::value whole = source ? JsonOf(*source.Root()) : json::object();
    value.get_object().stable_erase("use");  // components wake in the order of the file
    Merge(whole, value);
    value = std::move(whole);
}

// Gives each component with an "as" that class, and drops its fields that are null.
void ChangeClasses(json::value& value) {
    if (value.is_array())
        for (json::value& item : value.get_array()) ChangeClasses(item);
    if (!value.is_object()) return;
    // Built anew so that a renamed component keeps its place in the order. "Button": {"as":
    // "BigButton", "size": 3, "icon": null} becomes "BigButton": {"size": 3}; the null drops a
    // field which the new class may not have.
    json::object changed;
    for (auto& member : value.get_object()) {
        ChangeClasses(member.value());
        const json::value* other = member.value().is_object() ? member.value().get_object().if_contains("as") : nullptr;
        if (!other || !other->is_string()) {
            changed[member.key()] = std::move(member.value());
            continue;
        }
        json::object& fields = changed[other->get_string()].emplace_object();
        for (const auto& [name, field] : member.value().get_object())
            if (name != "as" && !field.is_null()) fields[name] = field;
    }
    value = std::move(changed);
}

void ReadPlacement(Placement& place) {
    // `anchor` is the default for both corners, and either can still be given by itself.
    const Vector2 anchor = Field("anchor", place.AnchorMin);
    place.AnchorMin = Field("anchorMin", anchor).As<Vector2>();
    place.AnchorMax = Field("anchorMax", anchor).As<Vector2>();
    place.Pivot = Field("pivot", place.Pivot).As<Vector2>();
    place.Position = Field("position").As<Vector2>();
    place.Size = Field("size").As<Vector2>();
    place.Scale = Field("scale", place.Scale).As<Vector2>();
    place.Rotation = Field("rotation");
    const auto min = Field("offsetMin").As<std::optional<Vector2>>(),
               max = Field("offsetMax").As<std::optional<Vector2>>();
    // Comes last, since a side that isn't given is taken from the placement as read so far.
    if (min || max) place.SetOffsets(min.value_or(place.OffsetMin()), max.value_or(place.OffsetMax()));
}

void Fill(SceneObject& object, const Value& node, Reading& reading) {
    // References that are put off meanwhile belong to this object. The former one returns when the
    // function ends, so a parent gets its place back after each child.
    const Temporarily here(reading.Object, &object);
    const Fields::Record members(&node);
    if (!JsonOf(node).is_object()) return;
    object.Name = Field("name").As<std::string>();
    object.SetActive(Field("active", true));
    ReadPlacement(object.Placement);
    for (const auto& member : JsonOf(node).get_object()) {
        const std::string_view key = member.key();
        // A capital letter marks a component; other keys are members of the object itself.
        if (key.empty() || key[0] < 'A' || key[0] > 'Z') continue;
        const Value* fields = Fields::Record::Find(key);
        const ComponentClass* known = FindComponentClass(key);
        // An abstract class has no Make and counts as unknown. The fault doesn't stop the rest of
        // the object from being made.
        if (known && known->Make)
            object.Add(known->Make, fields);
        else
            Fault("there is no such component");
    }
    for (const Value* child : Fields::Items(Fields::Record::Find("children")))
        Fill(object.AddChild(""), *child, reading);
}

}  // namespace

Template Template::Parse(const std::string& path, std::string_view text) {
    Template parsed;
    parsed._path = path;
    const Reading reading(parsed);
    json::error_code error;
    json::parser parser({}, {.max_depth = 128});
    const std::size_t read = parser.write(text, error);
    if (error) {
        Fault(fmt::format("line {}: {}", 1 + std::ranges::count(text.substr(0, read), '\n'), error.message()));
        return parsed;
    }
    const auto root = std::make_shared<json::value>(parser.release());
    if (!root->is_object()) {
        Fault("it holds no object");
        return parsed;
    }
    Expand(*root);
    // Must follow Expand, as an "as" in this text may concern a component that a `use` brought.
    // Used templates had their own changed when they were parsed, so looking in this text is
    // enough.
    if (text.find(R"("as")") != text.npos) ChangeClasses(*root);
    parsed._root = std::shared_ptr<const Value>(root, AsValue(root.get()));
    return parsed;
}

Template Template::Load(const std::string& path) {
    Resources& resources = Resources::Current();
    // If A uses B and B uses A, the second Load of A ends here instead of recursing forever.
    if (std::ranges::count(resources._templatesBeingParsed, path) > 0) {
        Fault(path + " uses itself");
        return {};
    }
    const auto parse = [&](std::string_view text) {
        resources._templatesBeingParsed.push_back(path);
        const Template parsed = Parse(path, text);
        resources._templatesBeingParsed.pop_back();
        return parsed;
    };
    if (BundleAsset* asset = resources.FindInBundles(path)) {
        // The text is taken out before parsing, so an asset is parsed once even if that fails.
        if (!asset->Text.empty()) asset->Parsed = parse(std::exchange(asset->Text, {}));
        return asset->Parsed;
    }
    if (const auto known = resources._templates.find(path); known != resources._templates.end()) return known->second;

    const auto file = resources.FindFile(path, {".json"});
    const auto text = file ? ReadWholeFile(*file) : std::nullopt;
    if (!text) return {};
    // Parsing runs before the entry is made and may add the used templates to the same map. An
    // unreadable file is remembered too, whereas a missing one is looked for again.
    return resources._templates[path] = parse(*text);
}

// `path` is taken by value because the routine goes on after the caller's own string may be gone.
Routine Template::LoadNextFrame(std::string path, Callback<Template> onLoaded) {
    co_await Frames(1);
    onLoaded(Load(path));
}

int Template::Id() const {
    if (!_root) return 0;
    auto& ids = Resources::Current()._templateIds;
    const int next = static_cast<int>(ids.size()) + 1;
    // Ids count from 1, and 0 means no template. One made in place adds its content to the key, so
    // equal ones in a file share an Id and different ones don't.
    return ids.try_emplace(_isInPlace ? _path + json::serialize(JsonOf(*_root)) : _path, next).first->second;
}

void ReadValue(const Value& value, Template& target) {
    if (Fields::IsNull(value)) return;
    if (Fields::IsText(value)) {
        const auto path = Fields::Make<std::string>(value);
        target = Template::Load(path);
        // If the file exists, loading it has already told what is wrong.
        if (!target && !Resources::Current().FindFile(path, {".json"})) Fault("there is no template " + path);
        return;
    }
    const Template& source = Reading::Innermost()->Source;
    // During Parse the Source has no tree yet, so an object can't stand for a template there.
    if (!source || !JsonOf(value).is_object()) return Fault(json::serialize(JsonOf(value)) + " is not a template");
    target._path = source.Path();
    // Points to the inner node but shares ownership of the whole tree, which therefore lives as
    // long as this template.
    target._root = std::shared_ptr<const Value>(source._root, &value);
    target._isInPlace = true;
    // During a check nobody else would copy this template, so it is tried out here to bring up its
    // faults.
    if (Reading::Faults) Instantiate(target, *SceneObject::Blank());
}

Ref<SceneObject> Instantiate(const Template& source, SceneObject& parent) {
    if (!source) {
        Console::Error("no template to copy", parent.Path());
        return {};
    }
    auto copy = std::make_unique<SceneObject>();
    Reading reading(source);
    Fill(*copy, *source.Root(), reading);
    // The copy has no parent yet, so names are sought within the copy and can't reach objects
    // around it.
    reading.ConnectReferences();
    // Overrides the root's own "active": the caller gets an inactive object and must switch it on.
    copy->SetActive(false);
    return &parent.AddChild(std::move(copy));
}

}  // namespace Engine
