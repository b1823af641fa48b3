#pragma once

#include "pluginmanager/common/Types.h"

namespace PM {

// Short shakes of the device, which the player may switch off.
class Vibration {
public:
    static bool VibrationEnabled() { return isEnabled; }
    static void EnableVibration() { isEnabled = true; }
    static void DisableVibration() { isEnabled = false; }

    static bool HaveTapEngine() { return false; }
    static bool HaveHaptic() { return false; }

    static void Vibrate(VibrationLevel level); // 15 to 100 ms

private:
    inline static bool isEnabled = true;
};

} // namespace PM
