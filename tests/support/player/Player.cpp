/*
 * Turns the names of controls and bindings into input events of one device, and runs the frames in
 * which the game answers them. A name is looked up among the captions of the testers' screens or
 * the scene's controls, Sight judges whether the control can be pressed, and arrows, wheel or
 * finger bring it into view before the press. Game time passes only through Step, so a press and
 * its release have frames between them. Whatever can't be done ends in Fail, which throws. The
 * screen is opened by the first Picture and closed by the destructor.
 */
#include "tests/support/player/Player.h"

#include "engine/base/Files.h"
#include "engine/base/SimulatedTime.h"
#include "engine/base/Text.h"
#include "engine/input/Bindings.h"
#include "engine/input/DeviceEvents.h"
#include "engine/online/link/LinkCarrier.h"
#include "engine/render/Picture.h"
#include "engine/render/PictureFile.h"
#include "engine/render/Screen.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"
#include "engine/scene/SceneLoader.h"
#include "engine/ui/GuiPass.h"
#include "engine/ui/ScrollView.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/Window.h"
#include "tests/support/Display.h"
#include "tests/support/player/Sight.h"
#include "tests/support/player/WindowFaults.h"

namespace Lotmark {

using namespace engine;

namespace {

// Counted in game time: at 0.02 seconds a frame this is about 150 frames.
constexpr double patience = 3; // seconds that he gives a control to become ready
constexpr int mostSteps = 300; // of arrows, wheel or finger on the way to one control
constexpr std::int64_t playersFinger = 1;

// A control has many names: the end of its path, its text as shown, or the key of that text.
bool IsCalled(const Selectable& control, std::string_view name) {
    // The slash on both sides keeps the match to whole path parts: "Buy" fits "Row3/Buy" but not
    // "Row3/QuickBuy".
    if (("/" + control.Object().Path()).ends_with("/" + std::string(name))) return true;
    return std::ranges::any_of(control.Object().GetAllBelow<TextElement>(), [&](const auto& text) {
        // A text inside a nested control names that one, not the control around it.
        if (text->Object().template GetAbove<Selectable>().Get() != &control) return false;
        auto label = As<Nembrio::UI::Label>(text);
        if (!label) return text->Text() == name; // in a screen outside the game
        return label->UnfittedText() == name ||
               (!label->UseNonLocalizedTextInput() && label->LocalizedStringKey() == name);
    });
}

// Why it can't be pressed; empty when it can, perhaps after some scrolling.
std::string HindranceOf(const Selectable& control) {
    // The order decides which reason is told. A control's own lock comes before a cover, but a
    // lock from its window comes last, so that a dialog lying over a locked window is named as the
    // cover.
    if (!control.IsActive() || !Sight::IsShown(control.Object())) return "is hidden";
    if (!control.IsInteractableSelf()) return "is locked";
    // A cover can only be tested where the control is in view. One that a list has scrolled away
    // passes for now, which is why GoTo checks again after it has scrolled.
    if (Sight::IsInView(control.Rect())) {
        if (std::optional<std::string> cover = Sight::CoverOf(control))
            return *cover == "nothing" ? "takes no press" : "is covered by " + *cover;
    } else if (!control.Object().Parent()->GetAbove<SelectionList>()) {
        return "lies outside the screen";
    }
    return control.IsInteractable() ? "" : "is locked with its window";
}

// Of several with one name, the first that can be pressed; or else one that is shown, for the message.
Handle<Selectable> FindControl(std::string_view name) {
    // Starts with the first match and replaces it only while it is inactive, so an active control
    // that is locked or covered wins over a hidden one of the same name.
    Handle<Selectable> found;
    for (const Handle<Selectable>& control : scenes.FindAll<Selectable>(true)) {
        if (!IsCalled(*control, name)) continue;
        if (HindranceOf(*control).empty()) return control;
        if (!found || !found->IsActive()) found = control;
    }
    return found;
}

// A control of the testers' screens, which lie over the game, by its caption or its field's name. Of several,
// the one in front.
std::optional<Vector2> PlaceOfImmediate(std::string_view name) {
    const std::vector<GuiPass::Caption>& captions = GuiPass::Get().captions;
    // Searched from the back, because the caption drawn last lies in front.
    auto found = std::find_if(captions.rbegin(), captions.rend(), [&](const GuiPass::Caption& caption) {
        return caption.text == name || caption.name == name;
    });
    if (found == captions.rend()) return {};
    // Captions count y from the top, events from the bottom: on a screen 720 high, a centre at y =
    // 100 is pressed at 620.
    Vector2 centre = found->area.Centre();
    return Vector2(centre.x, float(Screen::Height()) - centre.y);
}

// Press and release fall into separate frames, so that the game sees the button down before it
// comes up.
void Click(Player& player, Vector2 place) {
    DeviceEvents::MouseDown(MouseButton::Left, place);
    player.Step();
    DeviceEvents::MouseUp(MouseButton::Left, place);
    player.Step();
}

const char* BindingOf(MoveDirection direction) {
    // Indexed by the value of the direction, so the names must keep the order of MoveDirection.
    // None has no entry and must not get here.
    constexpr const char* names[] = {"MoveLeft", "MoveUp", "MoveRight", "MoveDown"};
    return names[int(direction)];
}

// Null while there is no UI service yet, so callers can poll from before the core has started.
Handle<Nembrio::UI::Window> WindowOf(std::string_view key) {
    return Core::UI() ? Core::UI()->GetWindow<Nembrio::UI::Window>(key) : nullptr;
}

// Needs the UI service. WaitFor asks only after WindowOf has found a window, which proves that the
// service is there.
bool IsLoadingShown() {
    if (Core::States() && Core::States()->IsSwitchingState()) return true;
    auto loading = Core::UI()->PredefinedWindows().LoadingWindow();
    return loading && !loading->IsHidden();
}

} // namespace

Player::Player() {
    // Both flags are global. The kept captions are what PlaceOfImmediate and Sees read.
    GuiPass::keepsCaptions = true;
    isTimeSimulated = true;
}

Player::~Player() {
    // Without a picture no display was started. The screen closes first, because it still uses the
    // display.
    if (!display) return;
    Screen::Close();
    StopDisplay(display);
}

void Player::Step(int frames) {
    for (int i = 0; i < frames; ++i) {
        // With a time for the next frame set, the player keeps to the wall clock and time is no
        // longer simulated.
        isTimeSimulated = !nextFrame;
        if (nextFrame) {
            // The next time is counted from the planned one, not from now, so a late frame is made
            // up for by shorter sleeps after it.
            std::this_thread::sleep_until(*nextFrame);
            *nextFrame += std::chrono::microseconds(std::lround(frameTime * 1e6));
        }
        Frame::Run(frameTime);
        // While a scene loads, frames of no length let the loader finish without the game moving
        // on. By the wall clock this is left out, since time must go on beside the other
        // processes.
        while (!nextFrame && SceneLoader::IsLoading() && !application.IsPaused()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Frame::Run(0);
        }
    }
}

void Player::Wait(double seconds) {
    // Rounded, so that a quotient just below a whole number loses no frame: 0.5 seconds are 25
    // frames. Less than half a frame runs none.
    Step(int(std::lround(seconds / frameTime)));
}

void Player::WaitUntil(std::string_view what, const std::function<bool()>& condition, double seconds) {
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60); // others may be slow
    // The condition is tested before the first step, so one that already holds costs no frame.
    for (double waited = 0; !condition(); waited += frameTime) {
        // In simulated time the game's seconds alone decide. By the wall clock the real minute
        // must have passed as well.
        if (waited > seconds && (isTimeSimulated || std::chrono::steady_clock::now() > end))
            Fail("waited in vain for " + std::string(what));
        Step();
    }
}

void Player::WaitFor(std::string_view window) {
    WaitUntil(window, [&] {
        Handle<Nembrio::UI::Window> found = WindowOf(window);
        return found && found->IsEnabled() && !IsLoadingShown();
    });
    Step(2); // it lays out and selects
    // Looked up again, because the window may have closed during the two steps.
    if (Handle<Nembrio::UI::Window> found = WindowOf(window)) FailOn(TextFaults(found->Object()));
}

Handle<Selectable> Player::GoTo(std::string_view name) {
    Handle<Selectable> control = FindControl(name);
    // The control is searched anew after each frame, since a window that opens may bring a better
    // match than the one found before.
    for (double waited = 0; waited < patience && !(control && HindranceOf(*control).empty());
         waited += frameTime) {
        Step();
        control = FindControl(name);
    }
    if (!control) Fail("there is no control " + std::string(name));
    // Reads the control at the time of the call, so the same check serves before and after the way
    // there. A handle that has become empty by then means that the control was destroyed.
    auto check = [&] {
        std::string hindrance = control ? HindranceOf(*control) : "is gone";
        if (!hindrance.empty()) Fail(std::string(name) + " " + hindrance);
    };
    check();
    // With keys, a control that can't be selected but has a shortcut needs no way there: Press
    // taps the shortcut instead.
    if (!UsesKeys())
        ScrollTo(control);
    else if (control->CanBeSelected() || Sight::ShortcutOf(*control).empty())
        StepTo(control);
    // Only waits for movement that is under way. A control that never arrives is told apart below
    // from one that is hindered.
    for (double waited = 0; waited < patience && control && !Sight::IsInView(control->Rect());
         waited += frameTime) {
        Step(); // its list glides there
    }
    check();
    if (!Sight::IsInView(control->Rect())) Fail(std::string(name) + " does not come into view");
    return control;
}

// Whom a window surprises reads before he presses, also when it opens while he looks for the control.
void Player::Press(std::string_view name) {
    while (input.IgnoresPresses()) Step();
    // These screens take the mouse directly, so there is no list to scroll and no selection to
    // move.
    if (std::optional<Vector2> place = PlaceOfImmediate(name)) return Click(*this, *place);
    Handle<Selectable> control = GoTo(name);
    // A button may rest for a while, and a press in that time would be lost.
    for (auto button = As<Nembrio::UI::Button>(control); button && button->IsResting();) Step();
    while (input.IgnoresPresses()) Step();
    // Submit goes to whatever is selected. If that is not this control, GoTo has let it through
    // for its shortcut.
    if (UsesKeys())
        Tap(control == Sight::Selected() ? "Submit" : Sight::ShortcutOf(*control));
    else
        Touch(Sight::CentreOf(control->Rect()));
}

void Player::Type(std::string_view field, std::string_view text) {
    if (std::optional<Vector2> place = PlaceOfImmediate(field)) {
        Click(*this, *place);
        // With everything selected, the text that follows replaces the old one instead of adding
        // to it.
        DeviceEvents::KeyDown(Key('a'), {.ctrl = true}); // all that stands there
        Step();
        DeviceEvents::KeyUp(Key('a'));
        DeviceEvents::Text(text);
        Step();
        return Tap("Submit");
    }
    GoTo(field);
    Step();
    // Going to the field by keys may already have opened it. Pressing it then would send a Submit
    // to a field that is being edited.
    if (!input.IsEditingText()) Press(field);
    DeviceEvents::Text(text);
    Step();
    Tap("Submit");
}

bool Player::UsesKeys() const {
    return device == InputDevice::Keyboard || device == InputDevice::Gamepad;
}

// The way is worked out anew at each step, because lists move.
void Player::StepTo(Handle<Selectable> control) {
    // Ends early when the control is destroyed, and leaves it to GoTo to report that.
    for (int steps = 0; control && Sight::Selected() != control; ++steps) {
        Handle<Selectable> from = Sight::Selected();
        // A selection that is hidden or locked is no place to start from.
        bool hasPlace = from && from->IsActive() && from->IsInteractable();
        if (steps < mostSteps && input.GetCompositionMode() == CompositionMode::On) {
            Tap("Submit"); // a field on the way has taken the keys
        } else if (steps == 0 && !hasPlace) {
            // With nothing selected, one arrow makes the game choose a first control. If none is
            // selected after that, the ways stay empty and the player fails.
            Tap("MoveDown");
        } else {
            // Only the first step of the way is used, then the way is worked out again from the
            // new place.
            auto ways = hasPlace ? Sight::WaysFrom(*from) : decltype(Sight::WaysFrom(*from))();
            if (steps >= mostSteps || !ways.contains(control.Get()))
                Fail(control->Object().Path() + " is out of the keys' reach");
            Tap(BindingOf(ways[control.Get()]));
        }
    }
}

// A list that pages knows no wheel: there the mouse pulls like a finger.
void Player::ScrollTo(Handle<Selectable> control) {
    Handle<SelectionList> list = control->Object().Parent()->GetAbove<SelectionList>();
    // Does nothing for a control outside any list or already in view. After 300 tries it gives up
    // without failing, and GoTo reports that the control is not in view.
    for (int steps = 0; steps < mostSteps && control && list && !Sight::IsInView(control->Rect()); ++steps) {
        Handle<ScrollView> scrolls = As<ScrollView>(list);
        Handle<RectTransform> window =
            scrolls ? scrolls->Viewport()
                    : As<RectTransform>(Handle<Transform>(&list->Content()->Object().Parent()->Transform()));
        Rect view = Sight::AreaOf(*window);
        Vector2 away = Sight::CentreOf(control->Rect()) - view.Centre();
        // Only the sign of the distance counts, along the axis in which the list moves.
        Vector2 way = list->MovesAlong(Axis::Vertical) ? Vector2(0, std::copysign(1.f, away.y))
                                                       : Vector2(std::copysign(1.f, away.x), 0);
        if (device == InputDevice::Finger || !scrolls) {
            // Pulls against the way, as content follows the finger: for a control above, the
            // finger goes down. In a view 500 high that is 200 pixels from the middle.
            Swipe(view.Centre(), view.Centre() - Scale(way, view.Size()) * 0.4f);
        } else {
            // The pointer must be over the list for the wheel to reach it.
            DeviceEvents::MouseMove(view.Centre());
            DeviceEvents::Wheel(way);
            Step(2);
        }
    }
}

// The finger rests before it lifts, so that the list does not glide on.
void Player::Swipe(Vector2 from, Vector2 to) {
    constexpr int moves = 8;
    PointerDown(from);
    for (int i = 1; i <= moves; ++i) {
        Step();
        // The eighth move lands exactly on the end, where the finger then rests for 30 frames.
        Vector2 place = Lerp(from, to, float(i) / moves);
        device == InputDevice::Finger ? DeviceEvents::FingerMove(playersFinger, place)
                                      : DeviceEvents::MouseMove(place);
    }
    Wait(0.6);
    PointerUp(to);
    Wait(0.6);
}

void Player::PointerDown(Vector2 place) {
    device == InputDevice::Finger ? DeviceEvents::FingerDown(playersFinger, place)
                                  : DeviceEvents::MouseDown(MouseButton::Left, place);
}

void Player::PointerUp(Vector2 place) {
    device == InputDevice::Finger ? DeviceEvents::FingerUp(playersFinger, place)
                                  : DeviceEvents::MouseUp(MouseButton::Left, place);
}

void Player::Touch(Vector2 place) {
    PointerDown(place);
    Step();
    PointerUp(place);
    Step();
}

void Player::Set(std::string_view binding, bool isDown) {
    // Only the gamepad is special here. Mouse and finger players use the keyboard for bindings, as
    // Type does to confirm.
    if (device == InputDevice::Gamepad) {
        std::string part = Bindings::Get().GamepadPart(binding);
        if (part.empty()) Fail("the gamepad has nothing for " + std::string(binding));
        return DeviceEvents::GamepadButton(part, isDown);
    }
    // A place of 0 means that the binding has no key.
    int place = Bindings::Get().KeyPlace(binding);
    if (!place) Fail("there is no key for " + std::string(binding));
    (isDown ? DeviceEvents::KeyDown : DeviceEvents::KeyUp)(Bindings::KeyAt(place), {}, place);
}

// Takes two frames, one with the binding down and one after its release. Cancel waits first while
// presses are ignored, as it would have no effect.
void Player::Tap(std::string_view binding) {
    while (binding == "Cancel" && input.IgnoresPresses()) Step();
    Hold(binding, frameTime);
}

void Player::Hold(std::string_view binding, double seconds) {
    Set(binding, true);
    Wait(seconds);
    Set(binding, false);
    Step();
}

// Captions of the testers' screens count wherever they lie, while texts of the scene must be in
// view.
bool Player::Sees(std::string_view wordsOrKey) const {
    auto says = [&](const GuiPass::Caption& caption) { return Contains(caption.text, wordsOrKey); };
    if (std::ranges::any_of(GuiPass::Get().captions, says)) return true;
    return std::ranges::any_of(scenes.FindAll<TextElement>(), [&](const Handle<TextElement>& text) {
        return Sight::Says(text->Object(), wordsOrKey) && Sight::IsInView(text->Rect());
    });
}

void Player::Inspect(std::string_view window) {
    WaitFor(window);
    FailOn(WindowFaults(WindowOf(window)->Object()));
}

void Player::Picture(std::string_view name) {
    // True only for the first picture. The display must run before the screen can open on it, and
    // is kept for later pictures until the player is destroyed.
    if (!Screen::IsOpen()) {
        online::LinkCarrier::longestFrame =
            std::chrono::microseconds(std::chrono::minutes(10)); // where the processor draws
        display = StartDisplay();
        engine::Picture::isUnattended = true;
        if (!Screen::Open("Test", Screen::Width(), Screen::Height()))
            Fail("there is no display for pictures");
    }
    Path file = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures" / name;
    // The ending is appended, not replaced, so a dot in the name survives: "a.b" becomes
    // "a.b.png".
    if (!WriteBytes(file += ".png", WritePng(*Screen::Capture()))) Fail(file.string() + " can't be written");
}

void Player::FailOn(const std::vector<std::string>& faults) const {
    if (!faults.empty()) Fail(Join(faults, "\n"));
}

void Player::Fail(const std::string& reason) const {
    throw PlayerFailure(reason + "\nThe screen shows:\n" + Sight::Tree());
}

} // namespace Lotmark
