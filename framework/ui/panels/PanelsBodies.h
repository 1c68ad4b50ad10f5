// The bodies of the class templates of this folder. One .cpp file of a program includes them, and makes its own:
//
//     template class Tessane::GamePanel<PanelType, GamePanelSettings>;
//     template class Tessane::PanelsManager<PanelType, GamePanelSettings>;
//     template class Tessane::TabSwitchNotifier<PanelType>;
//     static const RegisteredPanelBases<PanelType, GamePanelSettings> registered;
#pragma once
#include "engine/canvas/Camera.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/panels/PanelsManagerBody.h"
#include "framework/ui/scroll/ScrollRectSnap.h"

namespace Tessane {

// The bases have no name in templates, but fields can refer to them, and buttons can call "Close" of any screen.
template <class Kind, class Flags>
struct RegisteredPanelBases {
    Registered<GamePanel<Kind, Flags>> Panel{Unnamed, {{"Close", &GamePanel<Kind, Flags>::Close}}};
    Registered<PanelsManager<Kind, Flags>> Manager{Unnamed};
};

template <class Kind, class Flags>
void GamePanel<Kind, Flags>::Setup(const PanelConfig& config, int) {
    Services::Log().Info("setup game panel with config: " + config.Name());
}

template <class Kind, class Flags>
void GamePanel<Kind, Flags>::Close() {
    if (_settings.AllowSimpleClose) return ForceClose();
    Services::Log().Info("not closing, simple close is disabled in settings for " + NameOf(Type()));
}

template <class Kind, class Flags>
void GamePanel<Kind, Flags>::OnAndroidBackButton() {
    if (_settings.AllowCloseWithAndroidBackButton) Close();
}

template <class Kind, class Flags>
void GamePanel<Kind, Flags>::ChangeVisibility(bool visible) {
    if (!_canvasGroup) _canvasGroup = Object().template Get<CanvasGroup>();
    if (!_cameras) _cameras = Object().template GetAll<Camera>();
    _canvasGroup->SetAlpha(visible ? 1 : 0);
    for (const Ref<Camera>& camera : *_cameras)
        if (camera) camera->SetEnabled(visible);
}

template <class Kind, class Flags>
bool GamePanel<Kind, Flags>::IsVisible() const {
    return Object().IsActive() && (!_canvasGroup || _canvasGroup->Alpha() > 0);
}

// Not through its canvas group: the buttons would turn grey while it fades.
template <class Kind, class Flags>
void GamePanel<Kind, Flags>::Affect(Visual& visual) const {
    visual.IsInteractable &= !_isClosed;
}

template <class Kind, class Flags>
void GamePanel<Kind, Flags>::Clean() {
    if (!_slots) _slots = Object().template GetAll<Slots>();
    for (const Ref<Slots>& list : *_slots)
        if (list) list->RebuildSlots(0, nullptr);
}

template <class Kind, class Flags>
bool GamePanel<Kind, Flags>::StartShowAnimation(Callback<> onFinish, bool instant) {
    _currentTween.Finish();  // first: the end of a hide makes the screen invisible
    Object().SetActive(true);
    ChangeVisibility(true);
    const bool hasStarted = StartAnimation(GenerateShowTween(), std::move(onFinish));
    if (instant) _currentTween.Finish();
    return hasStarted;
}

template <class Kind, class Flags>
bool GamePanel<Kind, Flags>::StartHideAnimation(Callback<> onFinish) {
    _currentTween.Finish();
    return StartAnimation(GenerateHideTween(), Late([this, onFinish] {
                              ChangeVisibility(false);
                              onFinish();
                          }));
}

template <class Kind, class Flags>
bool GamePanel<Kind, Flags>::StartAnimation(Routine tween, Callback<> onFinish) {
    if (!tween) return false;
    Run(_currentTween, Sequence(std::move(tween), Late([this, onFinish] {
                                    _currentTween.Stop();  // so that `onFinish` finds the screen at rest
                                    onFinish();
                                })));
    return true;
}

template <class Kind>
void TabSwitchNotifier<Kind>::OnStart() {
    Listen(_scrollRectSnap->TargetIndexChangedEvent, [this](int index) {
        if (Services::Initialized()) Services::Core()->EventsHub.Rise(TabSwitchedDataSet<Kind>{_panelType, index});
    });
}

}  // namespace Tessane
