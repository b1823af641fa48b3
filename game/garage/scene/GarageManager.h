#pragma once

#include "game/vehicles/cameras/CameraBehaviour.h"

namespace engine {
class Camera;
}

namespace Lotmark::Garage {

// Sets up the scene of a garage or dealer: its camera, its light, and the panels that frame it.
class GarageManager final : public engine::Component {
    DESCRIBED(GarageManager)

public:
    static constexpr float designedAspect = 16.0f / 9; // a narrower screen sees as far to the sides

    static engine::Handle<GarageManager> Instance(); // none outside the garage

    engine::Handle<OrbitingFollowCamera::CameraBehaviour> cameraBehaviour; // circles the work place
    engine::Handle<engine::Camera> garageCamera;
    engine::Handle<engine::Camera> menuCamera; // may be none
    engine::Handle<engine::SceneObject> menuButons;
    std::string garageWindowKey; // empty in a tool, which has no panels either

    void PrepareOrbit(const engine::Vector3& middle, float distance); // the middle as the work place sees it
    engine::Routine WaitForIWindow();                                 // and shows it

    void OnCreated() override;
    void OnStarted() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    engine::Handle<engine::Scene> activeBefore;
};

} // namespace Lotmark::Garage
