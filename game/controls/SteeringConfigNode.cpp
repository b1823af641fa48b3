/*
 * Lists the configuration's fields by name for the engine's reflection; a field added to the class
 * needs its entry here to be described too.
 */
#include "game/controls/SteeringConfigNode.h"

namespace Steering {

DESCRIBE(SteeringConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(hudWindowKey).FIELD(hudWindowTemplate);
    c.FIELD(setup).FIELD(setupKey).FIELD(defaultSetup);
    c.FIELD(steeringTypeKey).FIELD(defaultSteeringType).FIELD(tiltSteeringType).FIELD(mouseSteeringType);
    c.FIELD(steeringHandKey).FIELD(usePersolanSetup).FIELD(steeringPropertyKeys);
    c.FIELD(throttleKey).FIELD(steerKey).FIELD(brakesKey).FIELD(handBrakeKey);
}

} // namespace Steering
