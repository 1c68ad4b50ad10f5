/*
 * Moves a screen between shown, hidden and closed. Starting a show or a hide first brings the
 * running animation to its end, so that its last state can't overwrite the new one. Hiding by
 * alpha and cameras leaves the object switched on, and switching it off is up to the caller.
 * Closing is only asked for here and goes out through CloseAction.
 */
#include "framework/ui/panels/GamePanel.h"

#include "engine/canvas/Camera.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "engine/motion/Tween.h"
#include "framework/core/Services.h"
#include "framework/ui/lists/Slots.h"

namespace Tessane {

// It has no name in templates, but their buttons can call "Close" of any screen.
static const Registered<GamePanel> registered{Unnamed, {{"Close", &GamePanel::Close}}};

GamePanel::GamePanel() : GamePanel(std::make_unique<PanelSettings>(Field("_settings").As<PanelSettings>())) {}

void GamePanel::Setup(const PanelConfig& config, int) {
    Services::Log().Info("setup game panel with config: " + config.Name());
}

void GamePanel::Close() {
    if (_settings->AllowSimpleClose) return ForceClose();
    Services::Log().Info("not closing, simple close is disabled in settings for " + NameOf(Type()));
}

void GamePanel::OnAndroidBackButton() {
    if (_settings->AllowCloseWithAndroidBackButton) Close();
}

void GamePanel::ChangeVisibility(bool visible) {
    if (!_canvasGroup) _canvasGroup = Object().Get<CanvasGroup>();
    if (!_cameras) _cameras = Object().GetAll<Camera>();
    _canvasGroup->SetAlpha(visible ? 1 : 0);
    for (const Ref<Camera>& camera : *_cameras)
        if (camera) camera->SetEnabled(visible);
}

// Before the first ChangeVisibility there is no canvas group yet, and an active object counts as
// visible.
bool GamePanel::IsVisible() const { return Object().IsActive() && (!_canvasGroup || _canvasGroup->Alpha() > 0); }

// Not through its canvas group: the buttons would turn grey while it fades.
void GamePanel::Affect(Visual& visual) const { visual.IsInteractable &= !_isClosed && !IsAnimating(); }

void GamePanel::Clean() {
    if (!_slots) _slots = Object().GetAll<Slots>();
    for (const Ref<Slots>& list : *_slots)
        if (list) list->RebuildSlots(0, nullptr);
}

bool GamePanel::StartShowAnimation(Callback<> onFinish, bool instant) {
    // Raised before the running hide is finished: the end of that hide compares this count, and a
    // changed one keeps it from switching the screen off.
    ++_showings;
    _isClosed = false;
    Input::Current().NoteChangeOf(Object());
    _currentTween.Finish();  // first: the end of a hide makes the screen invisible
    Object().SetActive(true);
    ChangeVisibility(true);
    const bool hasStarted = StartAnimation(GenerateShowTween(), std::move(onFinish));
    if (instant) _currentTween.Finish();
    return hasStarted;
}

// Without a hide animation the answer is false and the screen can still be seen: the caller then
// has to finish the closing itself.
bool GamePanel::StartHideAnimation(Callback<> onFinish) {
    _isClosed = true;
    _currentTween.Finish();
    return StartAnimation(GenerateHideTween(), Late([this, onFinish] {
                              ChangeVisibility(false);
                              onFinish();
                          }));
}

bool GamePanel::StartAnimation(Routine tween, Callback<> onFinish) {
    if (!tween) return false;
    Run(_currentTween, Sequence(std::move(tween), Late([this, onFinish] {
                                    _currentTween.Stop();  // so that `onFinish` finds the screen at rest
                                    onFinish();
                                })));
    return true;
}

}  // namespace Tessane
