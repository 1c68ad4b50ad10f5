#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <optional>
#include <unordered_set>
#include <vector>

namespace Tessane {
template <class T>
class LocalDataSetting;
}

namespace Velmora {

// The ids that the player has seen, in a setting that must outlive it. The stored order is kept, and a look-up costs
// the same however long the list is. It follows whatever else changes the setting, such as another player's login.
// Id is std::int64_t or std::uint64_t.
template <class Id>
class SeenList {
public:
    using Ids = std::vector<Id>;
    explicit SeenList(LocalDataSetting<Ids>& setting) : _setting(setting) {}

    bool Contains(Id id) const;

    // Each sets the setting once, also if the list stays as it was.
    void Set(Ids ids);
    void Add(const Ids& ids);  // appends those that are missing
    void Remove(Id id);
    void KeepOnly(const Ids& ids);

private:
    const std::unordered_set<Id>& Index() const;

    LocalDataSetting<Ids>& _setting;
    mutable std::unordered_set<Id> _index;
    mutable std::optional<std::uint64_t> _indexedRevision;
};

}  // namespace Velmora
