/*
 * Describes the adapter component to the engine and hangs its object below a parent.
 */
#include "pluginmanager/common/IProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(IProvider) {
    c.Base<Component>();
}

void IProvider::PlaceBelow(Handle<SceneObject> parent) {
    if (parent) Object().SetParent(parent, false);
}

} // namespace PM
