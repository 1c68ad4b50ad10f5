// An entity is its members and one list that says which key belongs to which; everything else follows from that:
//
//     class PlayerMount : public Entity {
//     public:
//         Primitive<std::uint64_t> Id;
//         Primitive<std::int64_t> ExpiredTime;
//
//     protected:
//         void List(Members& members) override { members("id", Id)("ts", ExpiredTime); }
//     };
#pragma once
#include "framework/net/mirror/Branch.h"

#include <typeinfo>
#include <vector>

namespace Tessane {

class Members;
class MemberTable;

// A derived class may have a Read or Clear of its own, without `virtual`: whatever holds it calls those of its exact
// class.
class Entity : public Branch {
public:
    void Clear();  // the listed members; all else is for OnUpdate to reset
    // What the object leaves out stays as it was. Anything but an object changes nothing.
    void Read(const JsonView& json, int updateNumber);
    void Write(std::string& text) const;         // the members that are present
    std::vector<std::string_view> Keys() const;  // of all members, present or not, in the order of List; "del" is last

    Primitive<int> Deleted;  // "del": 1 takes it out of its map or list

protected:
    // Called once for each class, so it names members of its own object, and always the same ones. A derived class
    // calls its base's last.
    virtual void List(Members& members) = 0;
    void ClearMembers();  // tells only them: for a Read that replaces the entity whole

private:
    friend class Mirror;
    const MemberTable& Table() const;

    mutable NotCopied<const MemberTable*> _table;  // a copy may be of a base class
};

// Reads by the node's own Read. An entity may also use that name for a member.
template <class T>
void ReadNode(T& node, const JsonView& json, int updateNumber) {
    if constexpr (requires { node.Read.Value; })
        node.Entity::Read(json, updateNumber);
    else
        node.Read(json, updateNumber);
}

// Notes what the entities of one class consist of. It keeps the keys as views: give it literals.
class Members {
public:
    template <class T>
    Members& operator()(std::string_view key, T& member) {
        return Add(key, member, OperationsOf<T>, false);
    }
    template <class T>
    Members& operator()(std::string_view key, Plain<T>& member) {
        return Add(key, member, OperationsOf<Primitive<T>>, true);
    }
    Members& Or(std::string_view key);  // the last member may come under this key too

private:
    friend MemberTable;
    struct Operations {
        const std::type_info& Type;
        const void* (*Whole)(const MirrorNode& member);  // the address of the object of that type
        void (*Clear)(MirrorNode& member);
        void (*Read)(MirrorNode& member, const JsonView& json, int updateNumber);
        void (*Write)(const MirrorNode& member, std::string& text);
    };
    template <class T>
    static constexpr Operations OperationsOf = {
        typeid(T), [](const MirrorNode& member) -> const void* { return &static_cast<const T&>(member); },
        [](MirrorNode& member) { static_cast<T&>(member).Clear(); },
        [](MirrorNode& member, const JsonView& json, int number) { ReadNode(static_cast<T&>(member), json, number); },
        [](const MirrorNode& member, std::string& text) { static_cast<const T&>(member).Write(text); }};

    Members(MemberTable& table, const Entity& prototype) : _table(table), _prototype(prototype) {}
    Members& Add(std::string_view key, const MirrorNode& member, const Operations& operations, bool isPlain);

    MemberTable& _table;
    const Entity& _prototype;
};

// For lists and maps, whose items are pieces of the tree or bare values.

template <class T>
bool CanBeItem(const JsonView& json) {
    return !std::is_base_of_v<Entity, T> || json.IsObject();
}

// False if the item is marked as deleted.
template <class T>
bool ReadItem(T& item, const JsonView& json, int updateNumber) {
    if constexpr (std::is_base_of_v<MirrorNode, T>)
        ReadNode(item, json, updateNumber);
    else
        json.To(item);
    if constexpr (std::is_base_of_v<Entity, T>) return item.Deleted.Value != 1;
    return true;
}

}  // namespace Tessane
