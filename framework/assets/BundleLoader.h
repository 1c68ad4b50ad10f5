// Shows the template that belongs to an item, as a copy below its own object:
//
//     class ChestLoader : public BundleLoader<Chest, ChestView> {
//         std::uint64_t GetFileId(const Chest& chest) const override { return chest.BundleId; }
//         void SetupBundle(const Chest& chest, ChestView& view) override { view.Setup(chest); }
//     };
//
// Only the item asked for last counts. A better file replaces the copy, which is then set up anew.
#pragma once
#include "engine/scene/Component.h"
#include "framework/assets/AssetHandle.h"

namespace Tessane {

class MultiSwitch;

// Loads, cancels and places, whatever the item's type.
class BundleLoaderBase : public Component {
public:
    Event<> OnBundleLoaded = Field("_onBundleLoaded");  // after every set-up

    virtual void Clear();  // destroys the copy, and ends a load

protected:
    void Load(std::uint64_t fileId, AssetRef handle);
    const Ref<SceneObject>& Copy() const { return _copy; }

private:
    virtual std::type_index BehaviourType() const = 0;
    virtual bool HasBehaviour() const = 0;
    virtual void SetupBehaviour() = 0;

    void Place();
    void LetGo();

    Ref<MultiSwitch> _loadingSwitch = Field("_loadingSwitch", Optional);  // stays on for id 0 and for a failed file

    std::uint64_t _loadedFileId = 0;
    Ref<SceneObject> _copy;
    AssetRef _asset;
    Latest _arrival;
};

// TBehaviour is a component on the template's root.
template <class TData, class TBehaviour>
class BundleLoader : public BundleLoaderBase {
public:
    // Switches its object on. The copy that is shown is only set up again when the item has the same file.
    void LoadBundleAsync(TData item, Callback<TBehaviour&> beforeSetupAction = {}, AssetRef handle = {}) {
        Object().SetActive(true);
        _beforeSetupAction = std::move(beforeSetupAction);
        _item.emplace(std::move(item));
        Load(GetFileId(*_item), std::move(handle));
    }

    void Clear() override {
        BundleLoaderBase::Clear();
        _beforeSetupAction = {};
        _item.reset();
    }

    Ref<TBehaviour> ItemInstance() const { return Copy() ? Copy()->template Get<TBehaviour>() : nullptr; }

protected:
    virtual std::uint64_t GetFileId(const TData& item) const = 0;
    virtual void SetupBundle(const TData& item, TBehaviour& behaviour) = 0;

private:
    std::type_index BehaviourType() const final { return typeid(TBehaviour); }
    bool HasBehaviour() const final { return static_cast<bool>(ItemInstance()); }
    void SetupBehaviour() final {
        const Ref<TBehaviour> behaviour = ItemInstance();
        _beforeSetupAction(*behaviour);
        if (behaviour) SetupBundle(TData(*_item), *behaviour);  // either call may clear the loader
    }

    std::optional<TData> _item;
    Callback<TBehaviour&> _beforeSetupAction;
};

}  // namespace Tessane
