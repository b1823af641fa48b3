/*
 * Switches an object after noting its own active flag; Restore sets that flag again and does
 * nothing before the first switch.
 */
#include "game/ui/widgets/SmartHideableObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SmartHideableObject) {
    c.FIELD(object);
}

void SmartHideableObject::Switch(bool active) {
    if (!object) return;
    // Each switch overwrites this, so only the latest one can be undone.
    previousState = object->IsActiveSelf();
    object->SetActive(active);
}

void SmartHideableObject::Restore() const {
    if (object && previousState) object->SetActive(*previousState);
}

} // namespace Lotmark
