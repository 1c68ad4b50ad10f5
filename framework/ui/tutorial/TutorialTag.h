#pragma once
#include "engine/canvas/Display.h"

namespace Tessane {

class TutorialManager;

// Where an element is drawn, and takes the pointer, while it is lifted above the tutorial's blocker.
struct TutorialCanvasData {
    void ApplyTo(Canvas& canvas) const;

    bool OverrideSorting = Field("OverrideSorting", false);
    int SortingOrder = Field("SortingOrder", 0);
    SortingLayer SortingLayerName = Field("SortingLayerName", SortingLayer::Default);
};

// Lets tutorial steps name an element: they lift it, point markers at it and end with its click. Templates name a
// derived class, and bind the element's button to OnClick.
class TutorialTag : public Component {
public:
    TutorialTag() = default;

    const std::string& Tag() const { return _effectiveTag; }
    void SetupTag(std::string_view id);  // for one of many rows: the tag becomes the template's, followed by the id
    void OnClick();

    Ref<SceneObject> Rect() const { return _transform ? _transform : &Object(); }  // what markers point at
    bool UpdateMarkerOnUpdate() const { return _updateMarkerOnUpdate; }
    bool DarkensOthers() const { return _darkensOthers; }

    // For the manager.
    virtual void Activate();
    virtual void Deactivate();

protected:
    explicit TutorialTag(const TutorialCanvasData& usualCanvasData);  // for templates that name none

    void OnEnable() override;
    virtual void OnStepChanged();
    virtual Ref<Tessane::TutorialManager> TutorialManager() const;  // the service; may be missing

    bool CanvasCreated = false;  // by the last activation

private:
    void Register();

    std::string _tag = Field("_tag");
    bool _registerOnEnable = Field("_registerOnEnable", true);  // otherwise only after SetupTag
    Ref<SceneObject> _transform = Field("_transform", Optional);
    bool _updateMarkerOnUpdate = Field("_updateMarkerOnUpdate", false);
    bool _darkensOthers = Field("_darkensOthers", true);  // while it is lifted; a speech, which any tap ends, does not
    TutorialCanvasData _canvasData = Field("_canvasData");

    std::string _effectiveTag = _tag;
    bool _afterSetup = _registerOnEnable, _activated = false;
    TutorialCanvasData _savedCanvasData = _canvasData;
    Ref<Canvas> _canvas;
};

}  // namespace Tessane
