// Components: what gives scene objects their looks and behaviour. Most component headers include only this file.
#pragma once
#include "engine/content/Field.h"
#include "engine/scene/Owner.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

struct KeyEvent;
struct PointerEvent;
struct Visual;

// The engine's components, so that headers can refer to them without including them.
class Animator;
class Button;
class Camera;
class Canvas;
class CanvasGroup;
class Graphic;
class Image;
class InputField;
class Label;
class LayoutElement;
class LayoutGroup;
class ScrollRect;
class SoundEmitter;
class TweenAnimation;

// Made by a template or by SceneObject::Add, never by hand.
class Component : public Owner {
public:
    Component();
    SceneObject& Object() const { return *_object; }
    bool IsEnabled() const { return _isEnabled; }        // it is switched on, and its object is active in the hierarchy
    bool IsSwitchedOn() const { return _isSwitchedOn; }  // its own flag
    void SetEnabled(bool enabled);
    bool HasWoken() const { return _hasWoken; }
    void DestroyComponent();  // this one alone; its object stays
    std::string Describe() const override;

    template <class T>
    static T* Blank() {
        if constexpr (std::is_abstract_v<T>)
            throw std::logic_error("missing component");
        else
            return &SceneObject::Blank()->Add<T>();
    }

    // Runs one of its notices. An exception is logged with the object's path and goes no further.
    template <class Notice>
    void Guard(Notice notice) {
        try {
            notice();
        } catch (...) {
            LogException();
        }
    }

    // What the input tells, while it is enabled. All but the first are for the selected element.
    virtual bool OnPointer(const PointerEvent&) { return false; }  // true: taken, objects above don't get it
    virtual void OnSelected() {}
    virtual void OnDeselected() {}
    virtual bool OnKey(const KeyEvent&) { return false; }  // true: taken, nobody else sees it go down
    virtual void OnText(std::string_view /*typed*/) {}

    // What the canvas asks.
    virtual void ArrangeWidths() {}                             // of the children, from the top down
    virtual void Arrange() {}                                   // places the children, from the bottom up; once a frame
    virtual Vector2 PreferredSize() const { return {-1, -1}; }  // negative: none
    virtual void Affect(Visual&) const {}                       // changes how this object and those below look
    virtual bool IsDrawn() const { return false; }              // only graphics

protected:
    friend class SceneObject;
    friend class Scene;

    // Like Run and Late, but they end with the next disabling wherever they are called: for a function that is called
    // from OnEnable and from elsewhere. A routine that is given while the component is off, as in a screen's Setup,
    // begins right after the next OnEnable.
    void RunUntilDisabled(Routine routine);
    void RunUntilDisabled(Latest& latest, Routine routine);
    template <class F>
    auto LateUntilDisabled(F function) {
        return LateCall{Begin(_stint), Bind(this, std::move(function))};
    }

    // In this order. Others may call a component before it has woken: its fields are set from the start, and waking
    // must not undo what such a call did.
    virtual void OnWake() {}    // once, when the object is active in the hierarchy for the first time
    virtual void OnEnable() {}  // what this starts ends by itself when the component is disabled
    virtual void OnStart() {}   // once, before the first update
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}  // inside the call that switches it off or destroys it
    virtual void OnDestroy() {}  // only after OnWake

    // While it is enabled.
    virtual void OnApplicationPause(bool /*isPaused*/) {}
    virtual void OnApplicationFocus(bool /*hasFocus*/) {}
    virtual void OnCanvasGroupChanged() {}  // one on its object or above

private:
    bool ShouldBeEnabled() const;
    void Refresh();  // brings woken and enabled into line with the object
    void TellOfDestruction();
    void LogException() const;

    SceneObject* _object;
    bool _isSwitchedOn = true, _isEnabled = false, _hasWoken = false, _hasStarted = false, _isDying = false;
};

}  // namespace Engine
