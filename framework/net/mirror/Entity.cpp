#include "framework/net/mirror/Entity.h"

#include "framework/net/mirror/Mirror.h"

#include <boost/unordered/unordered_flat_map.hpp>
#include <cassert>
#include <cstring>

namespace Tessane {

namespace {

// A member's key. Most are a few letters long, so the first eight are compared as one number.
class MemberKey {
public:
    explicit MemberKey(std::string_view text) : Text(text) {
        const std::size_t length = std::min(text.size(), sizeof _head);
        std::memcpy(&_head, text.data(), length);
        std::memset(&_mask, 0xff, length);
    }

    // `parsed` lies in a Document, which has spare bytes behind its texts.
    bool Is(std::string_view parsed) const {
        std::uint64_t head;
        std::memcpy(&head, parsed.data(), sizeof head);
        return parsed.size() == Text.size() && (head & _mask) == _head &&
               (Text.size() <= sizeof head || parsed == Text);
    }

    std::string_view Text;

private:
    std::uint64_t _head = 0, _mask = 0;
};

}  // namespace

// The members of one class of entities.
class MemberTable {
public:
    struct Member : Members::Operations {
        MirrorNode& In(const Entity& entity) const {
            return *reinterpret_cast<MirrorNode*>(reinterpret_cast<char*>(const_cast<Entity*>(&entity)) + Offset);
        }

        MemberKey Key;
        std::ptrdiff_t Offset;
        mutable const Member* Next = nullptr;  // the member that followed it in the last document
    };

    Members Filler(const Entity& prototype) { return Members(*this, prototype); }

    void NameLast(std::string_view key) {
        [[maybe_unused]] const bool isNew = _places.emplace(key, All.size() - 1).second;
        assert(isNew && "two members have one key");
    }

    // The server keeps to one order, so the member that followed `last` before is tried first. `last` may be null.
    const Member* Find(std::string_view key, const Member* last) const {
        const Member*& next = last ? last->Next : _first;
        if (!next || !next->Key.Is(key)) [[unlikely]] {
            const Member* found = LookUp(key);
            if (!found) return nullptr;
            next = found;
        }
        return next;
    }

    std::vector<Member> All;
    std::vector<Member> PlainOnes;

private:
    [[gnu::noinline]] const Member* LookUp(std::string_view key) const {  // inlined, it would crowd Read's loop
        const auto found = _places.find(key);
        return found == _places.end() ? nullptr : &All[found->second];
    }

    boost::unordered_flat_map<std::string_view, std::size_t> _places;
    mutable const Member* _first = nullptr;
};

Members& Members::Add(std::string_view key, const MirrorNode& member, const Operations& operations, bool isPlain) {
    const auto offset = reinterpret_cast<const char*>(&member) - reinterpret_cast<const char*>(&_prototype);
    _table.All.push_back({operations, MemberKey(key), offset});
    if (isPlain) _table.PlainOnes.push_back(_table.All.back());
    return Or(key);
}

Members& Members::Or(std::string_view key) {
    _table.NameLast(key);
    return *this;
}

const MemberTable& Entity::Table() const {
    if (!_table.Value) {
        // Facts about classes, not state of the game. Main thread only, like the whole tree.
        static boost::unordered_flat_map<const std::type_info*, std::unique_ptr<MemberTable>> tables;
        std::unique_ptr<MemberTable>& table = tables[&typeid(*this)];
        if (!table) {
            table = std::make_unique<MemberTable>();
            Entity& prototype = const_cast<Entity&>(*this);
            Members members = table->Filler(prototype);
            prototype.List(members);
            members("del", prototype.Deleted);
        }
        _table.Value = table.get();
    }
    return *_table.Value;
}

void Entity::Read(const JsonView& json, int updateNumber) {
    if (!json.IsObject()) return;
    const MemberTable& table = Table();
    for (const auto& member : table.PlainOnes) member.Clear(member.In(*this));
    const MemberTable::Member* last = nullptr;
    json.ForEachMember([&](std::string_view key, const JsonView& value) {
        if (const auto* member = table.Find(key, last)) {
            member->Read(member->In(*this), value, updateNumber);
            last = member;
        }
    });
    FinishReading(updateNumber);
}

void Entity::Write(std::string& text) const {
    text += '{';
    for (const auto& member : Table().All) {
        if (!member.In(*this).Present()) continue;
        WriteJsonKey(text, member.Key.Text);
        member.Write(member.In(*this), text);
        text += ',';
    }
    CloseJson(text, '}');
}

std::vector<std::string_view> Entity::Keys() const {
    std::vector<std::string_view> keys;
    for (const auto& member : Table().All) keys.push_back(member.Key.Text);
    return keys;
}

void Entity::ClearMembers() {
    for (const auto& member : Table().All) member.Clear(member.In(*this));
}

void Entity::Clear() {
    ClearMembers();
    Finish(0, Change::ByClient);
}

void Mirror::Clear() {
    ClearMembers();
    Finish(UpdateNumber(), Change::ByClient);
}

std::vector<Mirror::Changed> Mirror::ChangedSince(int updateNumber) const {
    std::vector<Changed> changed;
    for (const auto& member : Table().All)
        if (MirrorNode& node = member.In(*this); node.UpdateNumber() > updateNumber)
            changed.push_back({member.Type, member.Whole(node)});
    return changed;
}

}  // namespace Tessane
