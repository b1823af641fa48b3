#pragma once

#include "engine/base/Event.h"

#include <string>

namespace Lotmark {

// Opens a window that nobody asked for, once that interrupts nothing: no drive, mission, load, lesson or
// other window.
class WindowPrompt {
public:
    explicit WindowPrompt(std::string windowKey) : windowKey(std::move(windowKey)) {}

    void Request(); // it is forgotten when the player opens the window first
    void Cancel() { waiting.End(); }
    engine::Event<> WillOpen; // the window can still be filled

    static bool IsWelcome(); // now; a lesson may ask too
    // What has just opened unasked hears no press for a moment: those were meant for the car.
    static void SparePresses();

private:
    void WaitForTurn();

    std::string windowKey;
    float freeSeconds = 0; // for which the screen has been free
    engine::Subscription waiting;
};

} // namespace Lotmark
