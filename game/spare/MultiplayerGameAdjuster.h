#pragma once

#include "engine/base/Quaternion.h"
#include "engine/scene/Component.h"

namespace Lotmark::Multiplayer {

// A tester's settings for all cars of a room, and their form in an AdjustGameMessage.
class MultiplayerGameAdjuster final : public engine::Component {
    DESCRIBED(MultiplayerGameAdjuster)

public:
    bool enableDebugMode = false;
    bool localDebug = false;
    bool hermiteInterpolation = false;
    float forwardPrediction = 0.1f;     // seconds
    float updatePositionFrequency = 16; // per second
    float collisionImpulseModifier = 0.5f;
    float brakeVelocityModifier = 0.75f;
    int viewGroup = 0;

    engine::Vector3 GetCompressedDebug() const;
    engine::Quaternion GetCompressedData() const;
};

} // namespace Lotmark::Multiplayer
