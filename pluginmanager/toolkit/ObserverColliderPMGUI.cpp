#include "pluginmanager/toolkit/ObserverColliderPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(ObserverColliderPMGUI) {
    c.Base<Component>();
}

} // namespace PM
