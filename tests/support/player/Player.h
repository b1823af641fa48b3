#pragma once

#include "engine/input/Input.h"
#include "engine/ui/Selectable.h"

namespace Lotmark {

// What the player could not do. Its text says why and lists what the screen showed.
struct PlayerFailure : std::runtime_error {
    using runtime_error::runtime_error;
};

// Plays as a person does: events of one device go in, and what is on the screen comes out. It runs the frames
// itself, each with one physics step and as fast as the machine can; while a scene loads, no time passes.
class Player {
public:
    static constexpr double frameTime = 0.02; // seconds

    Player();
    ~Player();

    engine::InputDevice Device() const { return device; }
    void Use(engine::InputDevice newDevice) { device = newDevice; }
    void KeepToWallClock() { nextFrame = std::chrono::steady_clock::now(); } // beside other processes

    void Step(int frames = 1);
    void Wait(double seconds);
    // Fails when both so much game time and 20 real seconds have passed.
    void WaitUntil(std::string_view what, const std::function<bool()>& condition, double seconds = 60);
    // Until the window of this key takes input. Fails when it shows a key or a "{0}".
    void WaitFor(std::string_view window);

    // A control by its name, by the end of its path ("Row3/Buy"), or by its whole text or that text's key.
    // The player steps or scrolls there first. Fails when it stays hidden, covered, locked or out of reach.
    // What a tester's screen shows over the game he presses with the mouse, whatever he plays with.
    void Press(std::string_view control);
    engine::Handle<engine::Selectable> GoTo(std::string_view control); // the same without the press
    void Type(std::string_view field, std::string_view text);          // and confirms it
    // By the names of the bindings: the gamepad's button when he uses that, or else the key.
    void Tap(std::string_view binding);
    void Hold(std::string_view binding, double seconds);
    void Set(std::string_view binding, bool isDown);
    void Back() { Tap("Cancel"); }

    bool Sees(std::string_view wordsOrKey) const; // in a text that is in view
    void Inspect(std::string_view window);        // fails on any of its WindowFaults
    // Saves the screen as build/play/pictures/<name>.png. No other frame is ever drawn.
    void Picture(std::string_view name);

    [[noreturn]] void Fail(const std::string& reason) const;

private:
    bool UsesKeys() const;
    void StepTo(engine::Handle<engine::Selectable> control);
    void ScrollTo(engine::Handle<engine::Selectable> control);
    void Swipe(engine::Vector2 from, engine::Vector2 to);
    void Touch(engine::Vector2 place);
    void PointerDown(engine::Vector2 place);
    void PointerUp(engine::Vector2 place);
    void FailOn(const std::vector<std::string>& faults) const;

    engine::InputDevice device = engine::InputDevice::Keyboard;
    std::optional<std::chrono::steady_clock::time_point> nextFrame;
    int display = 0; // the process that holds it, from the first picture on
};

} // namespace Lotmark
