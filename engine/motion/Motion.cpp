#include "engine/motion/Motion.h"

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/Registered.h"

namespace Engine {

namespace {

// Nobody sees whether slow rays turn sixty or fifteen times a second, and each step costs a picture.
constexpr double SlowDegreesPerSecond = 20, SlowStepsPerSecond = 15;

bool TakesNumber(const Operation* operation) {
    const TypeKey type = operation ? operation->ArgumentType : nullptr;
    return type == KeyOfType<float>() || type == KeyOfType<double>() || type == KeyOfType<int>() ||
           type == KeyOfType<std::int64_t>();
}

void CallWithNumber(const BoundOperation& operation, float number) {
    const auto callIfItTakes = [&]<class T>(T argument) {
        if (operation.What && operation.What->ArgumentType == KeyOfType<T>())
            operation.What->Call(*operation.Target, &argument);
    };
    callIfItTakes(number);
    callIfItTakes(double{number});
    callIfItTakes(static_cast<int>(std::lround(number)));
    callIfItTakes(std::int64_t{std::llround(number)});
}

}  // namespace

Motion::Motion() {
    if (const Value* from = Fields::Record::Find("_from")) _from = Read(*from);
    if (const Value* to = Fields::Record::Find("_to")) _to = Read(*to);
    if (!_to) Fields::LeftOut("_to");
    // On a copy, since this one is still to be moved to its place.
    if (Fields::Record::Find("_property")) Fields::Afterwards([motion = *this] { motion.CheckTarget(); });
}

Motion::Motion(double delay, double seconds, const Value& to)
    : Delay(delay), Seconds(seconds), Ease(Field("_ease", EasingType::SineInOut).As<Easing>()) {
    _to = Read(to);
    Fields::Afterwards([motion = *this] { motion.CheckTarget(); });
}

MotionValue Motion::Read(const Value& value) const {
    if (_property == Property::Scale && Fields::Items(&value).size() == 1)
        return Vector2{1, 1} * Fields::Make<float>(value);
    switch (_property) {
        case Property::Position:
        case Property::Size:
        case Property::Scale: return Fields::Make<Vector2>(value);
        case Property::Color: return Fields::Make<Color>(value);
        default: return Fields::Make<float>(value);
    }
}

void Motion::CheckTarget() const {
    if (!Target) return;
    if (_property == Property::Operation) {
        if (!TakesNumber(FindOperation(*Target, _propertyName).What))
            Fault(_propertyName + " is no property of " + Target->Name + ", nor an operation that takes a number");
        else if (!_from)
            Fault(_propertyName + " is an operation and needs a _from");
    }
    const bool needsGraphic =
        _property == Property::Color || (_property == Property::Alpha && !Target->Get<CanvasGroup>());
    if (needsGraphic && !Target->Get<Graphic>()) Fault(Target->Name + " has no " + _propertyName);
}

MotionValue Motion::StartValue() const { return _from ? *_from : Current(); }

bool Motion::SetEndValue(const MotionValue& value) {
    if (value.index() != Current().index()) return false;
    _to = value;
    return true;
}

void Motion::Apply(const MotionValue& start, float time) const {
    if (!Target || !_to) return;
    const float share = time >= 1 ? 1 : Ease(InSteps(start, time));
    std::visit([&]<class T>(const T& to) { Set(Lerp(std::get<T>(start), to, share)); }, *_to);
}

// A slow turn advances step by step, all else with each frame.
float Motion::InSteps(const MotionValue& start, float time) const {
    if (_property != Property::Rotation) return time;
    const float degrees = std::abs(std::get<float>(*_to) - std::get<float>(start));
    if (degrees < 360 || degrees > SlowDegreesPerSecond * Seconds) return time;
    const double steps = SlowStepsPerSecond * Seconds;
    return static_cast<float>(std::floor(time * steps) / steps);
}

MotionValue Motion::Current() const {
    switch (_property) {
        case Property::Position: return Target->Placement.Position;
        case Property::Size: return Target->Placement.Size;
        case Property::Scale: return Target->Placement.Scale;
        case Property::Rotation: return Target->Placement.Rotation;
        case Property::Alpha:
            if (const auto group = Target->Get<CanvasGroup>()) return group->Alpha();
            return Target->Get<Graphic>()->GetColor().A;
        case Property::Color: return Target->Get<Graphic>()->GetColor();
        case Property::Operation: break;
    }
    return 0.0f;
}

void Motion::Set(const MotionValue& value) const {
    switch (_property) {
        case Property::Position: Target->Placement.Position = std::get<Vector2>(value); break;
        case Property::Size: Target->Placement.Size = std::get<Vector2>(value); break;
        case Property::Scale: Target->Placement.Scale = std::get<Vector2>(value); break;
        case Property::Rotation: Target->Placement.Rotation = std::get<float>(value); break;
        case Property::Alpha: {
            const float alpha = std::clamp(std::get<float>(value), 0.0f, 1.0f);  // some easings overshoot
            if (const auto group = Target->Get<CanvasGroup>())
                group->SetAlpha(alpha);
            else
                Target->Get<Graphic>()->SetAlpha(alpha);
            break;
        }
        case Property::Color: Target->Get<Graphic>()->SetColor(std::get<Color>(value)); break;
        case Property::Operation: CallWithNumber(FindOperation(*Target, _propertyName), std::get<float>(value)); break;
    }
}

}  // namespace Engine
