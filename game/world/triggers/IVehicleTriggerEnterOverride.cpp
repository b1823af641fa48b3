/*
 * Describes the interface for reflection, with no fields of its own.
 */
#include "game/world/triggers/IVehicleTriggerEnterOverride.h"

#include "engine/reflect/Describe.h"

namespace Lotmark {

DESCRIBE(IVehicleTriggerEnterOverride) {}

} // namespace Lotmark
