/*
 * Translates SDL's events into entries in the queue of the current Input. QueueSystemEvent chooses
 * by the event's type; positions go through CanvasPoint, so that the Input receives them in canvas
 * coordinates, and keys go through KeyOf, which drops those it has no match for.
 */
#include "engine/input/SystemInput.h"

#include "engine/canvas/Window.h"
#include "engine/input/Input.h"

#include <SDL_events.h>

namespace Engine {

namespace {

Vector2 CanvasPoint(int x, int y) { return Window::Current().ToCanvas({static_cast<float>(x), static_cast<float>(y)}); }

std::optional<Key> KeyOf(const SDL_Keysym& key) {
    // Tested by scancode, so this key counts by its place, whatever character the layout gives it.
    if (key.scancode == SDL_SCANCODE_GRAVE) return Key::LeftOfOne;
    // A layout without Latin letters has its shortcuts where they lie on the English one.
    const bool isForeignLetter =
        key.sym > SDLK_DELETE && key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
    // On a Cyrillic layout the key at C yields a sym far above SDLK_DELETE, so it is read as
    // SDLK_a + 2, which is SDLK_c. Arrow keys have large syms too, but their scancodes lie outside
    // A to Z. A French layout keeps its own Latin letters.
    switch (isForeignLetter ? SDLK_a + (key.scancode - SDL_SCANCODE_A) : key.sym) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return Key::Escape;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return Key::Enter;
        case SDLK_TAB: return Key::Tab;
        case SDLK_BACKSPACE: return Key::Backspace;
        case SDLK_DELETE: return Key::Delete;
        case SDLK_LEFT: return Key::Left;
        case SDLK_RIGHT: return Key::Right;
        case SDLK_UP: return Key::Up;
        case SDLK_DOWN: return Key::Down;
        case SDLK_HOME: return Key::Home;
        case SDLK_END: return Key::End;
        case SDLK_a: return Key::A;
        case SDLK_c: return Key::C;
        case SDLK_v: return Key::V;
        case SDLK_x: return Key::X;
        default: return std::nullopt;
    }
}

void QueueKey(Input& input, const SDL_KeyboardEvent& event) {
    // Each mask covers the left and the right key, so either one counts.
    const auto holds = [&](int modifier) { return (event.keysym.mod & modifier) != 0; };
    if (const auto key = KeyOf(event.keysym))
        input.QueueKey(
            {.What = *key, .Shift = holds(KMOD_SHIFT), .Control = holds(KMOD_CTRL), .IsRepeat = event.repeat != 0});
}

// The first finger arrives as a mouse too.
void QueueButton(Input& input, const SDL_MouseButtonEvent& event) {
    if (event.button != SDL_BUTTON_LEFT && event.button != SDL_BUTTON_RIGHT) return;
    const auto button = event.button == SDL_BUTTON_LEFT ? PointerButton::Primary : PointerButton::Secondary;
    const Vector2 point = CanvasPoint(event.x, event.y);
    if (event.type == SDL_MOUSEBUTTONDOWN) {
        // Canvas X is 0 in the middle: on a canvas 1000 wide, a press at 510 is in the margin and
        // is dropped. Releases are not filtered, so a press that began inside still gets its end
        // out there.
        const bool isInMargin = std::abs(point.X) > Window::Current().CanvasSize().X / 2;
        if (!isInMargin) input.QueuePress(point, button);
        return;
    }
    input.QueueRelease(point, button);
    // A lifted finger no longer points anywhere, while a mouse stays where it is. The leave is
    // queued behind the release.
    if (event.which == SDL_TOUCH_MOUSEID) input.QueueLeave();
}

}  // namespace

void QueueSystemEvent(const SDL_Event& event) {
    Input& input = Input::Current();
    switch (event.type) {
        case SDL_MOUSEMOTION: return input.QueueMove(CanvasPoint(event.motion.x, event.motion.y));
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: return QueueButton(input, event.button);
        // The precise values keep fractions of a notch, which touchpads send.
        case SDL_MOUSEWHEEL: return input.QueueWheel({event.wheel.preciseX, event.wheel.preciseY});
        case SDL_KEYDOWN: return QueueKey(input, event.key);
        case SDL_TEXTINPUT: return input.QueueText(event.text.text);
        case SDL_WINDOWEVENT:
            // The two are independent: the pointer can leave while the window keeps the focus, and
            // the focus can go while the pointer stays.
            if (event.window.event == SDL_WINDOWEVENT_LEAVE) input.QueueLeave();
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) input.QueueCancel();
    }
}

void SwitchSystemTextInput(bool isOn) { isOn ? SDL_StartTextInput() : SDL_StopTextInput(); }

bool IsSystemTextInputOn() { return SDL_IsTextInputActive(); }

}  // namespace Engine
