#pragma once

#include "engine/base/Vector3.h"
#include "game/world/map/NavigationPoint.h"

namespace Lotmark {

// A volume that starts ghosts when the player drives into it.
class GhostTrigger final : public engine::Component {
    DESCRIBED(GhostTrigger)

public:
    static engine::Handle<GhostTrigger> Of(std::string_view ghostID); // the first that starts it; may be none

    std::vector<std::string> ghostIDs;
    engine::Event<> TriggerEntered;

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
};

// Spins the wheels of the model below it while it moves.
class GhostWheelsRotator final : public engine::Component {
    DESCRIBED(GhostWheelsRotator)

public:
    engine::Vector3 rotationSpeed = {100, 0, 0}; // degrees, times the square of a frame's metres

    void OnStarted() override;
    void OnFrame() override;

private:
    void FindWheels(engine::SceneObject& part);

    std::vector<engine::Handle<engine::Transform>> wheels;
    engine::Vector3 lastPosition;
};

// Shows a ghost on map and minimap, also while its object is inactive.
class GhostNavigationPoint final : public MovingNavigationPoint {
    DESCRIBED(GhostNavigationPoint)

    void HandleTrackingStarted(engine::Handle<NavigationWindow> window) override;
};

} // namespace Lotmark
