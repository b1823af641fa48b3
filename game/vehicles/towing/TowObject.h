#pragma once

#include "engine/physics/Collider.h"
#include "game/vehicles/towing/RigidbodySettings.h"

namespace Kordyn {

// Something that a TowController can hook and pull along on its rear wheels. On the hook it has no body of
// its own, and its colliders are the trailer's.
class TowObject : public engine::Component {
    DESCRIBED(TowObject)

public:
    float wheelRadius = 0.3f; // m
    engine::Handle<engine::Transform> leftBackWheel;
    engine::Handle<engine::Transform> rightBackWheel;
    std::vector<engine::Handle<engine::Collider>> deactiveCollidersOnAttach;

    engine::Vector3 leftWheelPosition; // in its own axes, measured at the start
    engine::Vector3 rightWheelPosition;
    engine::Vector3 Velocity; // for OnUpdate, from whoever moves it without physics
    bool Attached = false;    // it hangs on a hook now

    engine::Handle<engine::RigidBody> Rigidbody() const { return Get<engine::RigidBody>(); }
    std::optional<float> Mass() const; // of the body that it has or had
    void SaveRigidbody();
    void CreateRigidbody();
    void RemoveRigidbody();

    void OnAttach();
    void OnDetach();
    void OnUpdate(); // turns the rear wheels by Velocity
    // Back below the parent and into the scene that it had before it was hooked, or gone as they are.
    void ReturnToLevel();
    void LetGo(); // it stands on its own again

    void OnStarted() override;

private:
    engine::Vector3 Mount(engine::Transform& wheel);
    void LetGoIfLeftBehind();
    void OnVehicleLoaded();

    std::optional<RigidbodySettings> rigidbodySettings;
    engine::Handle<engine::Scene> homeScene;
    std::optional<engine::Handle<engine::SceneObject>> homeParent; // none for a root
};

} // namespace Kordyn
