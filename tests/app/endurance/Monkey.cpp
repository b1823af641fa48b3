/*
 * Plays the game by random input. Act draws one habit by its share, carries it out through device
 * events and then lets some frames pass. Each habit writes its deed down with Note before the
 * input is sent, so LastDeeds can tell what led up to a failure. Keys and sticks may stay held
 * from one deed to the next until a later deed or LetGo releases them.
 */
#include "tests/app/endurance/Monkey.h"

#include "engine/base/Format.h"
#include "engine/input/Bindings.h"
#include "engine/input/DeviceEvents.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/Window.h"
#include "game/ui/windows/UIPopup.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {

using namespace engine;

namespace {

// What matters most stands here more than once.
constexpr const char* monkeyKeys[] = {
    "Return", "Return", "Return", "Return", "Return", "Escape", "Escape", "Escape",    "Up",       "Down",
    "Down",   "Left",   "Right",  "Right",  "Tab",    "Tab",    "M",      "Backspace", "Space",    "Q",
    "E",      "W",      "A",      "S",      "D",      "F",      "G",      "H",         "J",        "L",
    "R",      "T",      "V",      "X",      "Z",      "C",      "0",      "1",         "PageDown", "F1"};
constexpr const char* monkeyButtons[] = {"a",
                                         "a",
                                         "a",
                                         "b",
                                         "x",
                                         "y",
                                         "start",
                                         "back",
                                         "dpup",
                                         "dpdown",
                                         "dpleft",
                                         "dpright",
                                         "dpdown",
                                         "leftshoulder",
                                         "leftstick",
                                         "rightstick",
                                         "rightshoulder"};
constexpr const char* monkeySticks[] = {"leftx", "lefty", "rightx", "righty", "lefttrigger", "righttrigger"};
// Text that is awkward to show: a lone space, markup around a placeholder, a percent sign with a
// backslash, writing from right to left, and 25 digits in a row.
constexpr const char* monkeyWords[] = {
    "a", " ", "Ünal", "<b>{0}</b>", "%s\\", "مرحبا", "0123456789012345678901234"};
constexpr std::size_t rememberedDeeds = 25;

void SetKey(const char* name, bool isDown) {
    const int place = Bindings::PlaceOf(name);
    (isDown ? DeviceEvents::KeyDown : DeviceEvents::KeyUp)(Bindings::KeyAt(place), {}, place);
}

} // namespace

// The same seed gives the same draws, but what they hit also depends on the state of the game.
Monkey::Monkey(Player& player, int seed) : player(player), chance(std::uint32_t(seed)) {}

void Monkey::Act() {
    // Asked before each deed, so no habit begins while the question is open. What is held is let
    // go first, then Back turns the question down.
    if (IsAskedToQuit()) return Note("does not quit"), LetGo(), player.Back(), player.Wait(0.3);
    constexpr std::pair<int, void (Monkey::*)()> habits[] = {
        {30, &Monkey::TapKey},        {14, &Monkey::TapButton},    {4, &Monkey::PushStick},
        {10, &Monkey::ClickAnywhere}, {30, &Monkey::ClickControl}, {4, &Monkey::Drag},
        {2, &Monkey::Type},           {6, &Monkey::Drive}};
    int percent = chance.Range(0, 100);
    // The shares add up to 100, so a draw from 0 to 99 always finds a habit. For 35, the first
    // share leaves 5 and the second -9, which means TapButton. If a share changes, another has to
    // make up for it, or some draws would do nothing.
    for (auto [share, habit] : habits) {
        if ((percent -= share) < 0) return (this->*habit)(), Pause();
    }
}

// Often the next press comes before the last has had its effect.
void Monkey::Pause() {
    const float pace = chance.Value();
    // One frame in 35 of 100 cases, 2 to 24 in 60, and 2 to 149 in the other 5.
    player.Step(pace < 0.35f ? 1 : chance.Range(2, pace < 0.95f ? 25 : 150));
}

void Monkey::TapKey() {
    const char* key = AnyOf(monkeyKeys);
    Note(Format("key {0}", key));
    SetKey(key, true);
    // One time in ten the key is held for 40 frames, a long press.
    player.Step(chance.Value() < 0.9f ? 1 : 40);
    SetKey(key, false);
}

void Monkey::TapButton() {
    const char* button = AnyOf(monkeyButtons);
    Note(Format("button {0}", button));
    DeviceEvents::GamepadButton(button, true);
    player.Step();
    DeviceEvents::GamepadButton(button, false);
}

// It stays so while he does other things.
void Monkey::PushStick() {
    const std::string_view stick = AnyOf(monkeySticks);
    const float value =
        chance.Value() < 0.6f ? 0 : chance.Range(stick.ends_with("trigger") ? 0.f : -1.f, 1.f);
    Note(Format("{0} to {1:F1}", stick, value));
    DeviceEvents::GamepadAxis(stick, value);
}

void Monkey::ClickAnywhere() {
    const Vector2 place = AnyPlace();
    Note(Format("click at {0:F0} {1:F0}", place.x, place.y));
    Click(place);
}

// Controls outside the view or covered by something else are left out, as a click at their centre
// would not reach them.
std::vector<Handle<Selectable>> Monkey::ControlsInView() {
    std::vector<Handle<Selectable>> controls = scenes.FindAll<Selectable>();
    std::erase_if(controls, [](const Handle<Selectable>& control) {
        return !Sight::IsInView(control->Rect()) || Sight::CoverOf(*control);
    });
    return controls;
}

// If several share the name, the first one in view gets the click.
bool Monkey::ClickOn(std::string_view name) {
    for (const Handle<Selectable>& control : ControlsInView()) {
        if (control->Object().Name() != name) continue;
        Note("is led to " + control->Object().Path());
        Click(Sight::CentreOf(control->Rect()));
        return true;
    }
    return false;
}

// Also one that is locked. He is curious for what he has not tried yet.
void Monkey::ClickControl() {
    const std::vector<Handle<Selectable>> controls = ControlsInView();
    if (controls.empty()) return;
    const auto untried = std::ranges::find_if(controls, [&](const Handle<Selectable>& control) {
        return !tried.contains(control->Object().Path());
    });
    // With something untried in view he takes it in 8 of 10 cases; otherwise any control will do.
    // Paths are remembered rather than names, so controls of the same name under different parents
    // count separately.
    const bool isCurious = untried != controls.end() && chance.Value() < 0.8f;
    const Handle<Selectable> control = isCurious ? *untried : AnyOf(controls);
    tried.insert(control->Object().Path());
    Note("click on " + control->Object().Path());
    // Worked out before the click, since the control may be gone after the frames that Click runs.
    // The second click goes to the same place, whatever is there by then, but not if the first has
    // brought up the question about quitting.
    const Vector2 place = Sight::CentreOf(control->Rect());
    Click(place);
    if (chance.Value() < 0.15f && !IsAskedToQuit()) Note("again"), Click(place);
}

void Monkey::Click(Vector2 place) {
    const bool isFinger = chance.Value() < 0.4f;
    isFinger ? DeviceEvents::FingerDown(1, place) : DeviceEvents::MouseDown(MouseButton::Left, place);
    // The frame between down and up lets the game see the press being held. isFinger is drawn
    // once, so the release comes from the same device.
    player.Step();
    isFinger ? DeviceEvents::FingerUp(1, place) : DeviceEvents::MouseUp(MouseButton::Left, place);
    player.Step();
}

// With one finger or two, and a turn of the wheel afterwards.
void Monkey::Drag() {
    constexpr int moves = 10;
    const Vector2 from[] = {AnyPlace(), AnyPlace()}, to[] = {AnyPlace(), AnyPlace()};
    const int fingers = chance.RangeInclusive(1, 2);
    Note(Format("drag with {0} from {1:F0} {2:F0}", fingers, from[0].x, from[0].y));
    for (int i = 0; i < fingers; ++i) DeviceEvents::FingerDown(i, from[i]);
    for (int move = 1; move <= moves; ++move) {
        player.Step();
        // Both fingers move in the same frame. Move 5 of 10 is halfway, and the last one lands
        // exactly on the end, where the finger is then lifted.
        for (int i = 0; i < fingers; ++i)
            DeviceEvents::FingerMove(i, Lerp(from[i], to[i], float(move) / moves));
    }
    for (int i = 0; i < fingers; ++i) DeviceEvents::FingerUp(i, to[i]);
    DeviceEvents::MouseMove(to[1]);
    DeviceEvents::Wheel({0, chance.Range(-3.f, 3.f)});
}

void Monkey::Type() {
    const char* word = AnyOf(monkeyWords);
    Note(Format("types {0}", word));
    DeviceEvents::Text(word);
}

void Monkey::Drive() {
    // Driving is only for when no window has the focus.
    if (!FocusedWindow().empty()) return;
    const char* pedal = chance.Value() < 0.8f ? "W" : "S";
    const char* wheel = chance.Value() < 0.5f ? "A" : "D";
    Note(Format("drives with {0} and {1}", pedal, wheel));
    SetKey(pedal, true);
    player.Wait(chance.Range(0.5f, 4.f));
    SetKey(wheel, true);
    player.Wait(chance.Range(0.f, 1.5f));
    SetKey(wheel, false);
    // Three times in ten the pedal stays down, and the deeds that follow happen in a moving car.
    if (chance.Value() < 0.7f) SetKey(pedal, false);
}

// The steering keys are not needed here, as Drive and TapKey release them themselves.
void Monkey::LetGo() {
    for (const char* pedal : {"W", "S"}) SetKey(pedal, false);
    for (const char* stick : monkeySticks) DeviceEvents::GamepadAxis(stick, 0);
}

Vector2 Monkey::AnyPlace() {
    // The size is read anew each time, because the window may be resized while he plays.
    return {chance.Range(0.f, float(Screen::Width())), chance.Range(0.f, float(Screen::Height()))};
}

void Monkey::Note(const std::string& deed) {
    deeds.push_back(Format("  {0:F2} s, in '{1}': {2}\n", Clock::UnscaledTime(), FocusedWindow(), deed));
    // The oldest goes first, so the last 25 remain.
    if (deeds.size() > rememberedDeeds) deeds.pop_front();
}

std::string Monkey::LastDeeds() const {
    std::string all;
    for (const std::string& deed : deeds) all += deed;
    return all;
}

std::string Monkey::FocusedWindow() {
    // Without a UI service the answer is an empty key, the same as when no window has the focus.
    auto window = Core::UI() ? Core::UI()->GetCurrentFocusedWindow() : nullptr;
    return window ? window->Key() : "";
}

bool Monkey::IsAskedToQuit() {
    auto popup = Core::UI() ? Core::UI()->GetWindow("QuitPopup") : nullptr;
    // The question can come in two ways, as a window of its own or as the popup now displayed, and
    // either is enough.
    return (popup && !popup->IsHidden()) || UIPopup::Displayed() == "ExitGame";
}

} // namespace Lotmark
