// Pools of copies of one template each, for what comes and goes too often to be made anew.
#pragma once
#include "engine/content/Template.h"
#include "framework/core/utils/ObjectsPool.h"

namespace Tessane {

class IPrefabPoolDestroyer : public Owner {
public:
    virtual void DestroyPool(int id) = 0;
};

// Idle copies lie switched off under the pool parent, or under the scene's root when that is missing. A pool without a
// template is not valid: it hands out nothing, and says so in the log.
class PrefabPool {
public:
    PrefabPool(Template source, Ref<SceneObject> poolParent, LoggerWrapper logger, Ref<IPrefabPoolDestroyer> destroyer,
               std::string name);
    PrefabPool(const PrefabPool&) = delete;

    const int ID;  // that of the template
    const std::string Name;
    bool IsValid() const { return ID != 0; }
    bool operator==(const PrefabPool& other) const { return ID == other.ID; }

    // A new copy is switched on; a reused or warmed-up one is off. Without a parent it stays under the pool parent.
    Ref<SceneObject> GetOrCreate(const Ref<SceneObject>& parent = {});
    void Return(const Ref<SceneObject>& copy);  // a missing one is ignored
    void ReturnAll();
    std::vector<Ref<SceneObject>> GetDispatchedObjects() const;

    void WarmUp(std::uint32_t amount);  // until there are that many, the handed-out ones included
    void DestroyFreeInstancesToValue(std::uint32_t value);

    void DestroyPool();  // with all copies, the handed-out ones too
    void SetOnDestroyPoolAction(Callback<> action) { _onDestroyAction = std::move(action); }

private:
    Ref<SceneObject> Create() const;
    void PutAway(SceneObject& copy) const;
    SceneObject& PoolParent() const;

    const Template _template;
    const Ref<SceneObject> _poolParent;
    Ref<IPrefabPoolDestroyer> _destroyer;
    const LoggerWrapper _logger;
    std::optional<ObjectsPool<Ref<SceneObject>>> _pool;
    bool _deactivateOnInstantiate = false;
    Callback<> _onDestroyAction;
};

// Knows one pool for each template. Whoever makes it may add it to the custom services.
class PrefabsPools : public IPrefabPoolDestroyer {
public:
    explicit PrefabsPools(const ILogger* logger) : _logger(logger, "PREFABS_POOLS") {}  // null: it logs nothing

    // The template's pool, which is made unless there is one. None for an empty template.
    std::shared_ptr<PrefabPool> InstantiatePool(const Template& source, Ref<SceneObject> poolParent, std::string name);
    void DestroyPool(int id) override { _pools.erase(id); }  // only forgets it

private:
    std::map<int, std::shared_ptr<PrefabPool>> _pools;
    const LoggerWrapper _logger;
};

struct PrefabsPoolInfo {
    int ID = 0;
    std::string Name;
    Ref<SceneObject> Parent;
    std::vector<Ref<SceneObject>> Available, Dispatched;
};

}  // namespace Tessane
