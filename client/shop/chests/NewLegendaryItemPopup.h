#pragma once
#include "engine/base/Namespaces.h"
#include "engine/motion/Animator.h"
#include "framework/ui/audio/PlayAudio.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

class SkinSlot;

// Presents items one by one, inside the screen of an opened chest. One that the catalogue lacks is skipped.
class NewLegendaryItemPopup : public Component {
public:
    void Setup(std::vector<std::uint64_t> items, Callback<> onFinish);
    void ShowNext();
    void ShowNextButton() { _nextButtonSwitch->SetState(true); }  // for its clips

private:
    void SetupItem(std::uint64_t id);

    Ref<Animator> _animator = Field("_animator", SameObject);
    Ref<SkinSlot> _skin = Field("_skin");
    Ref<MultiSwitch> _nextButtonSwitch = Field("_nextButtonSwitch");
    Ref<PlayAudio> _sound = Field("_sound");
    std::vector<std::uint64_t> _items;
    Callback<> _onFinish;
    std::size_t _index = 0;
};

}  // namespace Velmora
