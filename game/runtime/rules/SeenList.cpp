#include "game/runtime/rules/SeenList.h"

#include "framework/net/storage/LocalDataGroup.h"

namespace Velmora {

template <class Id>
bool SeenList<Id>::Contains(Id id) const {
    return Index().contains(id);
}

template <class Id>
void SeenList<Id>::Set(Ids ids) {
    _setting.Set(std::move(ids));
}

template <class Id>
void SeenList<Id>::Add(const Ids& ids) {
    std::unordered_set<Id> listed = Index();
    _setting.Modify([&](Ids& seen) {
        for (const Id id : ids)
            if (listed.insert(id).second) seen.push_back(id);
    });
}

template <class Id>
void SeenList<Id>::Remove(Id id) {
    _setting.Modify([&](Ids& seen) { std::erase(seen, id); });
}

template <class Id>
void SeenList<Id>::KeepOnly(const Ids& ids) {
    const std::unordered_set<Id> kept(ids.begin(), ids.end());
    _setting.Modify([&](Ids& seen) { std::erase_if(seen, [&](Id id) { return !kept.contains(id); }); });
}

template <class Id>
const std::unordered_set<Id>& SeenList<Id>::Index() const {
    if (_indexedRevision != _setting.Revision()) {
        const Ids& ids = _setting.Get();
        _index = std::unordered_set<Id>(ids.begin(), ids.end());
        _indexedRevision = _setting.Revision();
    }
    return _index;
}

template class SeenList<std::int64_t>;
template class SeenList<std::uint64_t>;

}  // namespace Velmora
