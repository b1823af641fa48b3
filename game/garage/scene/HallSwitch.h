#pragma once

#include "engine/scene/Routine.h"

#include <string>

namespace Lotmark::Garage {

// Keeps at most one scene of a garage or dealer loaded, and changes it behind the loading window. The car
// list of the new hall lifts that window.
class HallSwitch {
public:
    static void Open(const std::string& sceneName); // once the hall before is gone
    static void Close();                            // at once

    // Raises the loading window, and runs the step as soon as that covers the screen.
    static void BehindCover(engine::Delegate<void()> step);

private:
    static engine::Routine Change(std::string sceneName);

    inline static std::string hall; // loaded, or on its way
    inline static engine::RunningRoutine changing;
};

} // namespace Lotmark::Garage
