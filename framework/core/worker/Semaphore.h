#pragma once

#include "engine/base/Event.h"

namespace Nembrio {

// Counts who wants something locked; for the main thread, no lock between threads.
class Semaphore {
public:
    void Raise();
    void Release(); // an error when nobody holds it

    int Value() const { return value; }
    void SetValue(int newValue) { value = newValue; } // tells nobody
    bool IsLocked() const { return value != 0; }
    bool IsUnlocked() const { return value == 0; }

    engine::Event<> Locked;   // by the first
    engine::Event<> Unlocked; // by the last

private:
    int value = 0;
};

} // namespace Nembrio
