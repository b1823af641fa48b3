#pragma once

#include "engine/base/Event.h"

namespace engine {

// The display that the window stands on, which may go before the program does: so it is at logging out.
class Display {
public:
    // On the main thread, in the middle of a frame. The program ends when this returns.
    inline static Event<> lost;

    static void Watch(); // once the window is open
};

} // namespace engine
