#pragma once
#include "engine/scene/Component.h"

namespace Tessane {

class MultiSwitch;

// What a tab view shows while the tab with this index is chosen.
class TabInstance : public Component {
public:
    virtual int Index() const { return -1; }
    virtual bool CanGetSelected() const { return true; }  // only fixed tabs ask
    virtual Ref<SceneObject> TabRoot() const { return &Object(); }
    virtual void SetState(bool visible, bool instant);

private:
    Ref<MultiSwitch> _visibleSwitch = Field("_visibleSwitch", Optional);
};

// The tabs of one tab view.
class TabsViewTabSet : public Component {
public:
    virtual std::vector<Ref<TabInstance>> Tabs() const { return {}; }
};

}  // namespace Tessane
