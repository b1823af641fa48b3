#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Animator;
class NavigationAgent;
} // namespace engine

namespace Lotmark {

// Takes a person out of the way of the player's car, which touches him at walking pace. Who stood there goes
// back to his place as soon as it is free. Only meanwhile it is switched on.
class StepAside final : public engine::Component {
    DESCRIBED(StepAside)

public:
    void Begin();
    bool IsTouched() const { return isTouched; } // until the car has left him

    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    engine::Vector3 WayOut(float seconds) const;
    engine::Vector3 WayHome(float seconds) const;
    void Step(const engine::Vector3& way, float seconds);

    engine::Handle<engine::NavigationAgent> agent; // of who walks
    engine::Handle<engine::Animator> animator;
    engine::Vector3 home;
    engine::Quaternion facing; // there
    bool isTouched = false;
};

} // namespace Lotmark
