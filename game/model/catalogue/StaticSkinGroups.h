#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

// A bundle of items; StaticSkins knows which belong to it.
class StaticSkinGroup : public Entity {
public:
    Primitive<std::uint64_t> Id;
    Primitive<std::string> Name;
    Primitive<std::uint64_t> IconAssetId;

protected:
    void List(Members& members) override;
};

class StaticSkinGroups : public Array<StaticSkinGroup> {
public:
    std::shared_ptr<const StaticSkinGroup> GetOrDefault(std::uint64_t skinGroupId) const;  // or null
};

}  // namespace Velmora::Bridge
