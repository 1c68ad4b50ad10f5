// One property of one object on its way from a value to another. Tween animations and clips are made of these.
//
//     { "_target": "Card", "_property": "position", "_to": [0, 200], "_seconds": 0.4, "_ease": "BackOut" }
//
// position, size   [x, y], as in the object's Placement
// scale            [x, y], or one number for both
// rotation         degrees
// alpha            of the target's CanvasGroup if it has one, else of its Graphic
// color            of its Graphic
// any other name   an operation of the target that takes a number. It cannot tell its value, so it needs a `_from`.
#pragma once
#include "engine/motion/Easing.h"
#include "engine/scene/Component.h"
#include "engine/scene/Time.h"

#include <variant>

namespace Engine {

using MotionValue = std::variant<float, Vector2, Color>;

class Motion {
public:
    Motion();
    Motion(double delay, double seconds, const Value& to);  // a stretch of the track that is being read

    MotionValue StartValue() const;  // `_from`, or else the property as it is now
    // Sets the property for a share of the time, from 0 to 1. Nothing happens when the target is gone.
    void Apply(const MotionValue& start, float time) const;
    // When the property takes another kind of value, it answers false and changes nothing.
    bool SetEndValue(const MotionValue& value);

    Ref<SceneObject> Target = Field("_target", SameObject);
    double Delay = Field("_delay");
    double Seconds = Field("_seconds");
    Easing Ease = Field("_ease").As<Easing>();
    Engine::Clock Clock = Field("_realTime").As<bool>() ? Clock::Real : Clock::Game;

private:
    enum class Property { Position, Size, Scale, Rotation, Alpha, Color, Operation };
    friend constexpr std::string_view NamesOf(Property) { return "position size scale rotation alpha color"; }

    MotionValue Read(const Value& value) const;
    void CheckTarget() const;
    float InSteps(const MotionValue& start, float time) const;
    MotionValue Current() const;
    void Set(const MotionValue& value) const;

    std::string _propertyName = Field("_property", "position");
    Property _property = ValueNamed<Property>(_propertyName).value_or(Property::Operation);
    std::optional<MotionValue> _from, _to;
};

}  // namespace Engine
