/*
 * Ties a scene element to tutorial steps. Where its settings allow, it registers with the manager
 * when enabled, after SetupTag and at each new step; the manager may answer with Activate, which
 * can give the element a canvas sorting of its own, and Deactivate takes that back. Clicks go to
 * the manager, which decides whether they end the step.
 */
#include "framework/ui/tutorial/TutorialTag.h"

#include "engine/canvas/Canvas.h"
#include "engine/content/Registered.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/templates/ResourceManager.h"
#include "framework/ui/tutorial/TutorialManager.h"

namespace Tessane {

static const Registered<TutorialTag> registered{Unnamed, {{"OnClick", &TutorialTag::OnClick}}};

void TutorialCanvasData::ApplyTo(Canvas& canvas) const {
    canvas.OverrideSorting = OverrideSorting;
    canvas.SortingOrder = SortingOrder;
    canvas.SortingLayer = SortingLayerName;
}

TutorialTag::TutorialTag(const TutorialCanvasData& usualCanvasData)
    : _canvasData(Field("_canvasData", usualCanvasData).As<TutorialCanvasData>()) {}

Ref<TutorialManager> TutorialTag::TutorialManager() const {
    return Services::Initialized() ? Services::Core()->TryGetService<Tessane::TutorialManager>().Get() : nullptr;
}

void TutorialTag::OnEnable() {
    if (_registerOnEnable) Register();
    if (Services::Initialized()) Listen<TutorialStepChangedDataSet>(&TutorialTag::OnStepChanged);
}

void TutorialTag::OnStepChanged() {
    // A tag that waits for SetupTag stays silent until its id is known.
    if (_afterSetup) Register();
}

void TutorialTag::SetupTag(std::string_view id) {
    // Built from the template's tag each time, so "row" set up with 7 and then 8 gives "row8", not
    // "row78".
    _effectiveTag = _tag + std::string(id);
    _afterSetup = true;
    Register();
}

void TutorialTag::Register() { TutorialManager()->RegisterTag(this); }

void TutorialTag::OnClick() { TutorialManager()->TutorialTagSelected(this); }

void TutorialTag::Activate() {
    if (TutorialManager()->TutorialTag() != Tag()) return;
    _activated = true;
    if (!_canvasData.OverrideSorting) return;

    _canvas = Object().Get<Canvas>();
    CanvasCreated = !_canvas;
    if (CanvasCreated) _canvas = &Object().Add<Canvas>();
    // Saved before the override, so that Deactivate can put an existing canvas back as it was.
    _savedCanvasData = {_canvas->OverrideSorting, _canvas->SortingOrder, _canvas->SortingLayer};
    _canvasData.ApplyTo(*_canvas);
}

void TutorialTag::Deactivate() {
    // The exchange lets only the first call after an activation undo anything.
    if (!std::exchange(_activated, false) || !_canvas) return;
    if (CanvasCreated)
        ResourceManager::DestroyComponent(_canvas);
    else
        _savedCanvasData.ApplyTo(*_canvas);
}

}  // namespace Tessane
