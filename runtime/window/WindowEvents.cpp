#include "runtime/window/WindowEvents.h"

#include "runtime/device/Lifecycle.h"
#include "runtime/input/Input.h"

#include <SDL.h>

#include <algorithm>
#include <map>

namespace Quarrow::Runtime {
namespace {

using Change = Lifecycle::Change;
using Kind = PointerInput::Kind;

const std::map<SDL_Keycode, Key> namedKeys = {
    {SDLK_LEFT, Key::Left},         {SDLK_RIGHT, Key::Right},       {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},         {SDLK_HOME, Key::Home},         {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},     {SDLK_PAGEDOWN, Key::PageDown}, {SDLK_LSHIFT, Key::LeftShift},
    {SDLK_RSHIFT, Key::RightShift}, {SDLK_LCTRL, Key::LeftControl}, {SDLK_RCTRL, Key::RightControl},
    {SDLK_LALT, Key::LeftAlt},      {SDLK_RALT, Key::RightAlt},     {SDLK_KP_ENTER, Key::Enter},
    {SDLK_AC_BACK, Key::Escape}};

const std::map<int, MouseButton> buttons = {{SDL_BUTTON_LEFT, MouseButton::Left},
                                            {SDL_BUTTON_RIGHT, MouseButton::Right},
                                            {SDL_BUTTON_MIDDLE, MouseButton::Middle}};

const std::map<std::uint32_t, Change> applicationChanges = {{SDL_QUIT, Change::Quit},
                                                            {SDL_APP_TERMINATING, Change::Quit},
                                                            {SDL_APP_LOWMEMORY, Change::LowMemory},
                                                            {SDL_APP_WILLENTERBACKGROUND, Change::Pause},
                                                            {SDL_APP_DIDENTERFOREGROUND, Change::Resume}};

const std::map<int, Change> windowChanges = {{SDL_WINDOWEVENT_MINIMIZED, Change::Pause},
                                             {SDL_WINDOWEVENT_HIDDEN, Change::Pause},
                                             {SDL_WINDOWEVENT_RESTORED, Change::Resume},
                                             {SDL_WINDOWEVENT_MAXIMIZED, Change::Resume},
                                             {SDL_WINDOWEVENT_SHOWN, Change::Resume}};

class DesktopClipboard : public Clipboard {
    std::string Read() const override {
        const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
        return text ? text.get() : "";
    }
    void Write(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
};

/// A key of a layout without Latin letters counts as the letter that an American keyboard has in its place.
SDL_Keycode CodeOf(const SDL_Keysym& key) {
    const bool isLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
    return isLetter && key.sym > SDLK_DELETE ? SDLK_a + (key.scancode - SDL_SCANCODE_A) : key.sym;
}

void HandleKey(const SDL_KeyboardEvent& event) {
    const SDL_Keycode code = CodeOf(event.keysym);
    const bool down = event.type == SDL_KEYDOWN;
    if (code > 0 && code <= SDLK_DELETE)
        Input::Current().Report(KeyInput{Key(code), down});
    else if (namedKeys.contains(code))
        Input::Current().Report(KeyInput{namedKeys.at(code), down});
}

} // namespace

Vector2 WindowSpace::ToScreen(Vector2 point) const {
    return Vector2(point.x, points.y - point.y) * pixels / points - picture.min;
}

Vector2 WindowSpace::FromScreen(Vector2 pixel) const {
    const Vector2 point = (pixel + picture.min) * points / pixels;
    return {point.x, points.y - point.y};
}

WindowEvents::WindowEvents() {
    SDL_StopTextInput();
    Input::Current().UseClipboard(std::make_unique<DesktopClipboard>());
}

WindowEvents::~WindowEvents() {
    Input::Current().UseClipboard(std::make_unique<Clipboard>());
}

void WindowEvents::Pump(const WindowSpace& space) {
    FollowTyping(space);
    for (SDL_Event event; SDL_PollEvent(&event);)
        Handle(event, space);
    FollowFocus();
}

void WindowEvents::FollowFocus() {
    const bool hasKeyboard = hasFocus && !desktop.HasTakenKeyboard();
    if (std::exchange(hadKeyboard, hasKeyboard) != hasKeyboard)
        Report(hasKeyboard ? Change::FocusGained : Change::FocusLost);
}

void WindowEvents::Handle(const SDL_Event& event, const WindowSpace& space) {
    // Not every window manager gives the focus to a window that is clicked.
    if (event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_FINGERDOWN)
        hasFocus = true;
    switch (event.type) {
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_MOUSEWHEEL:
        return HandleMouse(event, space);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return HandleFinger(event.tfinger, space);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return HandleKey(event.key);
    case SDL_TEXTINPUT:
        return Input::Current().Report(TextInput{event.text.text});
    case SDL_WINDOWEVENT:
        return HandleWindow(event.window);
    default:
        if (applicationChanges.contains(event.type))
            Lifecycle::Report(applicationChanges.at(event.type));
    }
}

void WindowEvents::HandleMouse(const SDL_Event& event, const WindowSpace& space) {
    Input& input = Input::Current();
    const auto moveTo = [&](int x, int y) { return mousePosition = space.ToScreen(Vector2(x, y) + 0.5f); };
    if (event.type == SDL_MOUSEWHEEL)
        input.Report(WheelInput{mousePosition, {event.wheel.preciseX, event.wheel.preciseY}});
    else if (event.type == SDL_MOUSEMOTION)
        input.Report(PointerInput{Kind::Move, moveTo(event.motion.x, event.motion.y)});
    else if (buttons.contains(event.button.button))
        input.Report(PointerInput{.kind = event.type == SDL_MOUSEBUTTONDOWN ? Kind::Down : Kind::Up,
                                  .position = moveTo(event.button.x, event.button.y),
                                  .button = buttons.at(event.button.button)});
}

void WindowEvents::HandleFinger(const SDL_TouchFingerEvent& event, const WindowSpace& space) {
    // A touchpad moves the mouse, and has no place on the screen.
    if (SDL_GetTouchDeviceType(event.touchId) > SDL_TOUCH_DEVICE_DIRECT)
        return;
    const Kind kind = event.type == SDL_FINGERDOWN ? Kind::Down : event.type == SDL_FINGERUP ? Kind::Up : Kind::Move;
    const decltype(fingers)::value_type id = std::pair(event.touchId, event.fingerId);
    auto finger = std::find(fingers.begin(), fingers.end(), id);
    if (finger == fingers.end()) {
        if (kind != Kind::Down)
            return;
        finger = std::find(fingers.begin(), fingers.end(), std::nullopt);
        if (finger == fingers.end())
            finger = fingers.emplace(finger);
    }
    *finger = kind == Kind::Up ? std::nullopt : id;
    Input::Current().Report(
        PointerInput{kind, space.ToScreen(Vector2(event.x, event.y) * space.points), int(finger - fingers.begin())});
}

void WindowEvents::HandleWindow(const SDL_WindowEvent& event) {
    if (event.event == SDL_WINDOWEVENT_FOCUS_GAINED || event.event == SDL_WINDOWEVENT_FOCUS_LOST)
        hasFocus = event.event == SDL_WINDOWEVENT_FOCUS_GAINED;
    else if (windowChanges.contains(event.event))
        Report(windowChanges.at(event.event));
}

void WindowEvents::Report(Change change) {
    Lifecycle::Report(change);
    if (change == Change::Pause || change == Change::FocusLost) {
        Input::Current().CancelAll();
        fingers.clear();
    }
}

void WindowEvents::FollowTyping(const WindowSpace& space) {
    const std::optional<Rect> place = Input::Current().TypingPlace();
    const std::optional<Rect> before = std::exchange(typingPlace, place);
    if (place && place != before) {
        const glm::ivec2 from = space.FromScreen(place->At({0, 1})), to = space.FromScreen(place->At({1, 0}));
        const SDL_Rect box{from.x, from.y, to.x - from.x, to.y - from.y};
        SDL_SetTextInputRect(&box);
    }
    if (place && !before)
        SDL_StartTextInput();
    else if (before && !place)
        SDL_StopTextInput();
}

} // namespace Quarrow::Runtime
