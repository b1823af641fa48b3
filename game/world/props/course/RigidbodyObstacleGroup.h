#pragma once

#include "game/world/triggers/TriggerVisitors.h"

#include <optional>

namespace engine {
class RigidBody;
}

namespace Lotmark {

// The kinematic bodies below it, such as cones. They come loose when the player is near; those that he has
// moved shrink and sink away after he has left. A rewind brings them back.
class RigidbodyObstacleGroup final : public engine::Component {
    DESCRIBED(RigidbodyObstacleGroup)

public:
    enum class ActivationMethod : std::int32_t { TRIGGER = 0, EXTERNAL = 1 };
    enum class ObjectState : std::int32_t { Idle = 0, Moved = 1, FadingOut = 2, FadedOut = 3 };

    struct Obstacle {
        engine::Handle<engine::RigidBody> rigidbody;
        ObjectState objectState = ObjectState::Idle;
        std::optional<engine::Vector3> startLocalPosition = {}; // where it came to rest
        engine::RunningRoutine fading = {};
        std::optional<float> shrinksAt = {}; // by the mission's clock
        engine::Vector3 fullScale = {};
    };

    std::string playerTag = "Player"; // of the collider's own object
    ActivationMethod activationMethod = ActivationMethod::TRIGGER;
    ActivationMethod deactivationMethos = ActivationMethod::TRIGGER;
    float gettingStartingPointDelay = 0.1f; // seconds from coming loose to being at rest
    float startPositionThreshold = 0.1f;    // metres; further than this it was moved
    float fadeOutAfter = 5;                 // seconds, and up to two more
    float maxObjectsAmountToWorkOnPerFrame = 5;
    std::vector<Obstacle> obstacles; // empty: all below it

    void CacheBobos();
    void Activate() { Start(SetKinematic(false)); }
    void Deactivate() { Start(SetKinematic(true)); }
    void GetStartPoints(float delay) { Start(TakeStartPoints(delay)); }
    static bool DidObjectMove(const Obstacle& obstacle, float threshold);
    void StartFadeOutCountingDown();
    void StopFadeOutCountingDown();

    void OnCreated() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    engine::Routine SetKinematic(bool isKinematic);
    engine::Routine TakeStartPoints(float delay);
    engine::Routine FadeOut(std::size_t index, float delay);
    void BringBack();

    TriggerVisitors collidersInside;
};

} // namespace Lotmark
