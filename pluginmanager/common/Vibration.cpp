/*
 * Turns a vibration level into a rumble of fixed length, unless the game runs in the editor or the
 * player has switched vibrations off.
 */
#include "pluginmanager/common/Vibration.h"

#include "engine/base/Number.h"
#include "engine/input/Input.h"
#include "engine/reflect/Value.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"

namespace PM {

using namespace engine;

void Vibration::Vibrate(VibrationLevel level) {
    constexpr std::array milliseconds{15, 25, 50, 75, 100};
    if (Surroundings::isInEditor) return PMLogger::Info("Vibrations are not supported in editor!");
    if (!isEnabled) return;
    PMLogger::Info(
        [&] { return "Vibration level: " + Value::Of(level).ToText() + " (" + ToText(int(level)) + ")"; });
    // The level is the index: level 2 gives 50 ms, and at() throws beyond 4.
    input.Rumble(milliseconds.at(std::size_t(level)));
}

} // namespace PM
