/*
 * Takes the size once, from the object's bounds at creation; what is added later does not change
 * it.
 */
#include "pluginmanager/toolkit/ListElementPMGUI.h"

#include "pluginmanager/toolkit/UtilPMGUI.h"

namespace PM {

using namespace engine;

DESCRIBE(ListElementPMGUI) {
    c.Base<Component>();
}

void ListElementPMGUI::OnCreated() {
    size = UtilPMGUI::InUnitsOf(Transform(), UtilPMGUI::CalculateObjectBounds(Object()).size.XY());
}

} // namespace PM
