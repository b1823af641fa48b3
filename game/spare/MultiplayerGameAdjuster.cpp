/*
 * Packs a tester's settings into a vector and a quaternion, which serve as plain groups of
 * numbers.
 */
#include "game/spare/MultiplayerGameAdjuster.h"

#include "framework/networking/Networking.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(MultiplayerGameAdjuster) {
    c.Base<Component>().FIELD(enableDebugMode).FIELD(localDebug).FIELD(hermiteInterpolation);
    c.FIELD(forwardPrediction).FIELD(updatePositionFrequency).FIELD(collisionImpulseModifier);
    c.FIELD(brakeVelocityModifier).FIELD(viewGroup);
}

// Debug mode and interpolation on, with localDebug off, give (1, -1, 1); with localDebug on the
// middle number is this player's id.
Vector3 MultiplayerGameAdjuster::GetCompressedDebug() const {
    return {float(enableDebugMode), float(localDebug ? Nembrio::Networking::myID() : -1),
            float(hermiteInterpolation)};
}

// Not a rotation: normalising it would spoil the four values.
Quaternion MultiplayerGameAdjuster::GetCompressedData() const {
    return {forwardPrediction, updatePositionFrequency, collisionImpulseModifier, brakeVelocityModifier};
}

} // namespace Lotmark::Multiplayer
