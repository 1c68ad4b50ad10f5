/*
 * Merges one JSON text after the other into a lasting RapidJSON tree. Read parses a text into a
 * short-lived document, and Merge walks it beside the tree and moves over what is new. The
 * document and the tree share one allocator, so moved values outlive the document.
 */
#include "bench/LastingTree.h"

#include <algorithm>
#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>
#include <stdexcept>

namespace Tessane {

namespace {

// The library's usual pool frees nothing, so the tree would grow with each update. With one allocator for documents
// and tree, what is new is moved over and never copied.
using Allocator = rapidjson::CrtAllocator;
using Value = rapidjson::GenericValue<rapidjson::UTF8<>, Allocator>;

class RapidJsonTree : public LastingTree {
public:
    void Read(const std::string& document) override {
        rapidjson::GenericDocument<rapidjson::UTF8<>, Allocator> update(&_allocator, 1024, &_allocator);
        if (update.Parse(document.c_str()).HasParseError()) throw std::invalid_argument("no JSON");
        // The root starts as null, so the first text becomes the whole tree.
        Merge(_root, update, Place::Elsewhere);
    }
    std::string ToJson() const override {
        rapidjson::StringBuffer text;
        rapidjson::Writer writer(text);
        _root.Accept(writer);
        return text.GetString();
    }

private:
    // Where the merge stands, since arrays are matched by id only inside "fighters". That object
    // is Lines, and each list in it is a Line; everywhere else an array is replaced.
    enum class Place { Elsewhere, Lines, Line };

    void Merge(Value& kept, Value& update, Place place) {
        if (kept.IsObject() && update.IsObject())
            MergeMembers(kept, update, place);
        else if (place == Place::Line && kept.IsArray() && update.IsArray())
            MergeFighters(kept, update);
        else
            kept = update.Move();
    }

    // An unknown key is moved in together with its value, which leaves nulls behind in the update.
    // The update can't be used again afterwards.
    void MergeMembers(Value& kept, Value& update, Place place) {
        for (auto& [key, value] : update.GetObject()) {
            const auto found = kept.FindMember(key);
            if (found == kept.MemberEnd())
                kept.AddMember(key, value, _allocator);
            else if (place == Place::Lines)
                Merge(found->value, value, Place::Line);
            else
                Merge(found->value, value, value.IsObject() && key == "fighters" ? Place::Lines : Place::Elsewhere);
        }
    }

    // With the ids 5 and 7 in the tree and 7 and 8 in the update, 7 is merged, 8 is appended and 5
    // stays. The search starts anew for each fighter, because an append may move the whole array.
    // Each fighter needs an integer "id".
    void MergeFighters(Value& kept, Value& update) {
        for (Value& fighter : update.GetArray()) {
            const std::int64_t id = fighter["id"].GetInt64();
            Value* found =
                std::find_if(kept.Begin(), kept.End(), [id](Value& one) { return one["id"].GetInt64() == id; });
            if (found == kept.End())
                kept.PushBack(fighter, _allocator);
            else
                MergeMembers(*found, fighter, Place::Elsewhere);
        }
    }

    Allocator _allocator;
    Value _root;
};

}  // namespace

std::unique_ptr<LastingTree> MakeRapidJsonTree() { return std::make_unique<RapidJsonTree>(); }

}  // namespace Tessane
