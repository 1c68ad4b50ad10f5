/*
 * Lends out copies of one template and takes them back for later use. A PrefabPool makes its
 * copies through Create and stores them through PutAway, both called by the inner _pool. That
 * inner pool exists only if IsValid held at construction; without it, requests for copies log a
 * warning and returns are ignored. PrefabsPools keeps one PrefabPool for each template id and
 * passes itself in as the destroyer, which DestroyPool calls at the end.
 */
#include "framework/ui/templates/PrefabPool.h"

#include "engine/scene/Scene.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Tessane {

PrefabPool::PrefabPool(Template source, Ref<SceneObject> poolParent, LoggerWrapper logger,
                       Ref<IPrefabPoolDestroyer> destroyer, std::string name)
    : ID(source.Id()),
      Name(std::move(name)),
      _template(std::move(source)),
      _poolParent(std::move(poolParent)),
      _destroyer(std::move(destroyer)),
      _logger(std::move(logger)) {
    if (!IsValid()) {
        _logger.Info("not initialized pool");
        return;
    }
    _logger.Info(fmt::format("initializing prefab pool, id {0}", ID));
    // Both lambdas hold this, so a PrefabPool has to stay at its address as long as _pool is in
    // use.
    const auto create = [this] { return Create(); };
    const auto putAway = [this](const Ref<SceneObject>& copy) { PutAway(*copy); };
    _pool.emplace(&_logger, create, &ResourceManager::Destroy, nullptr, putAway);
}

// Without a parent the copy stays where it is. The result is null if there is no inner pool or it
// yields nothing.
Ref<SceneObject> PrefabPool::GetOrCreate(const Ref<SceneObject>& parent) {
    const Ref<SceneObject> copy = _pool ? _pool->GetOrCreate() : nullptr;
    if (!copy)
        _logger.Warning(fmt::format("Can't get or create instance from pool id: {0} because {1} is null", ID,
                                    _pool ? "returned instance" : "_pool"));
    else if (parent && copy->Parent() != parent.Get())
        copy->SetParent(*parent);
    return copy;
}

void PrefabPool::Return(const Ref<SceneObject>& copy) {
    if (copy && _pool) _pool->Return(copy);
}

void PrefabPool::ReturnAll() {
    if (_pool) _pool->ReturnAll();
}

std::vector<Ref<SceneObject>> PrefabPool::GetDispatchedObjects() const {
    return _pool ? _pool->GetDispatchedObjects() : std::vector<Ref<SceneObject>>{};
}

void PrefabPool::WarmUp(std::uint32_t amount) {
    if (amount == 0) return;
    if (!_pool) return _logger.Warning("cannot warmup pool, ObjectPool is null");

    const std::uint32_t idle = _pool->FreeItemsCount(), dispatched = _pool->DispatchedItemsCount();
    // Copies in use count too: for an amount of 10 with 3 idle and 4 dispatched, 3 more are made.
    const std::uint32_t current = idle + dispatched;
    if (amount <= current)
        return _logger.Info(fmt::format("skipping warm up amount {0}, objects already created, free={1} dispatched={2}",
                                        amount, idle, dispatched));

    // Create reads this flag, so copies made for stock start switched off. The former value is put
    // back afterwards for copies made on demand.
    const bool before = std::exchange(_deactivateOnInstantiate, true);
    const std::uint32_t made = _pool->WarmUp(amount - current);
    _deactivateOnInstantiate = before;
    _logger.Info(fmt::format("warm up pool, amount: {0} (current:{1})", made, current));
}

void PrefabPool::DestroyFreeInstancesToValue(std::uint32_t value) {
    if (!_pool) return _logger.Warning("cannot destroy free instances to value, because ObjectPool is null");
    _pool->TrimFreeInstancesToValue(value);
}

void PrefabPool::DestroyPool() {
    if (_pool) _pool->ClearAll();
    // Runs even when there is no inner pool.
    _onDestroyAction();
    _logger.Info(fmt::format("destroying pool id: {0}", ID));
    // Only once: by a second call the id may belong to a fresh pool. And last, since it may end this one.
    if (const auto destroyer = std::exchange(_destroyer, nullptr)) destroyer->DestroyPool(ID);
}

Ref<SceneObject> PrefabPool::Create() const {
    const Ref<SceneObject> copy = ResourceManager::Instantiate(_template, PoolParent());
    copy->SetActive(!_deactivateOnInstantiate);
    return copy;
}

void PrefabPool::PutAway(SceneObject& copy) const {
    copy.SetActive(false);
    // Leaves a copy alone that is already in place, such as one used without a parent of its own.
    if (copy.Parent() != &PoolParent()) copy.SetParent(PoolParent());
}

// Resolved at each call: with no parent given, copies go to the root of whichever scene is current
// then.
SceneObject& PrefabPool::PoolParent() const { return _poolParent ? *_poolParent : Scene::Current().Root(); }

std::shared_ptr<PrefabPool> PrefabsPools::InstantiatePool(const Template& source, Ref<SceneObject> poolParent,
                                                          std::string name) {
    if (!source) return nullptr;
    // A reference to the stored entry, so assigning to it below registers the new pool. If the id
    // has a pool already, that one is returned and the given parent and name are ignored.
    std::shared_ptr<PrefabPool>& pool = _pools[source.Id()];
    if (pool)
        _logger.Info("prefabs pool already initialized");
    else
        pool = std::make_shared<PrefabPool>(source, std::move(poolParent), _logger, this, std::move(name));
    return pool;
}

}  // namespace Tessane
