#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

namespace Tessane {
class ScrollRectEx;
}

namespace Velmora {

// Asks for more when a list has been pulled down past its top, and shows one of three hints.
class PullScrollBehaviour : public Component {
public:
    void Setup(std::function<bool()> onPulled) { _onPulled = std::move(onPulled); }  // it answers true if it has asked
    void UpdateFinished(bool moreLoaded);
    bool IsUpdating() const { return _isUpdating; }

protected:
    void OnEnable() override;

private:
    void OnPullEnd();
    void ShowHint();

    Ref<ScrollRectEx> _scrollRect = Field("_scrollRect", SameObject);
    Ref<SceneObject> _pullText = Field("_pullText");
    Ref<SceneObject> _updatingText = Field("_updatingText");
    Ref<SceneObject> _noMoreText = Field("_noMoreText");

    std::function<bool()> _onPulled;
    bool _isUpdating = false, _moreLoaded = true;
};

}  // namespace Velmora
