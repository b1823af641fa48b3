#pragma once

#include "engine/scene/Component.h"
#include "framework/core/properties/SmartProperty.h"

namespace Lotmark {

// A trigger on a person. When the player's car enters it in a mission or a lesson, a rewind begins. In a
// joint mission the car goes back, and the clock runs on.
class PedestrianRewindOnHit final : public engine::Component {
    DESCRIBED(PedestrianRewindOnHit)

public:
    bool lockBehaviour = false; // hits are ignored
    std::string playerTag = "Player";
    std::string endGameAnimationFailTextKey = "UIFailScreenPedestrian";

    // False in the open world outside of lessons, where it does nothing.
    static bool RewindForHit(const std::string& failTextKey, Nembrio::SmartProperty<std::string>& failText);

    void LockBehaviour(bool isLocked) { lockBehaviour = isLocked; }
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
};

} // namespace Lotmark
