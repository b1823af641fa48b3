#include "pluginmanager/common/Vibration.h"

namespace PM {

using namespace engine;

void Vibration::Vibrate(VibrationLevel) {}

} // namespace PM
