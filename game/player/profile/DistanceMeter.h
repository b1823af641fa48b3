#pragma once

#include "engine/scene/Component.h"

namespace engine {
class RigidBody;
}

namespace Lotmark {

// Adds the way of the player's own car to all that he has ever driven.
class DistanceMeter final : public engine::Component {
    DESCRIBED(DistanceMeter)

public:
    float Distance() const { return distance; } // metres that are not handed over yet
    double Driven() const { return driven; }    // metres in all with this car
    void HandOver();

    void OnStarted() override;
    void OnFrame() override;
    void OnPaused(bool) override { HandOver(); }
    void OnQuitting() override { HandOver(); }
    void OnDisabled() override { HandOver(); }

private:
    engine::Handle<engine::RigidBody> body; // none on another's car
    float distance = 0;
    double driven = 0;
};

} // namespace Lotmark
