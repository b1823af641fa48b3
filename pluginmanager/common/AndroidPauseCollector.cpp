/*
 * Registers CollectPause under its name, so that it can be called by text; the second class
 * inherits it.
 */
#include "pluginmanager/common/AndroidPauseCollector.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidPauseCollector) {
    c.Base<Component>().METHOD(CollectPause);
}

DESCRIBE(IOSPauseCollector) {
    c.Base<AndroidPauseCollector>();
}

} // namespace PM
