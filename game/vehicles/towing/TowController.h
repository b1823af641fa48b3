#pragma once

#include "engine/physics/CharacterJoint.h"

namespace Lotmark {
class Trailer;
}

namespace Kordyn {

class TowObject;

// The hook of a tow truck, on the object of its trigger volume. A hidden trailer stands in for the wheels and
// the weight of what is hooked. The cab's joint in the template says how the two are joined.
class TowController : public engine::Component {
    DESCRIBED(TowController)

public:
    enum class HookState { Empty = 0, Askew = 1, Ready = 2 }; // Ready also while something is hooked

    float HookTime = 1.5f;   // seconds that the object glides into place
    float maxHookAngle = 20; // degrees
    engine::Handle<engine::Transform> cameraTarget;
    engine::Vector3 cameraTargetDestination; // its place while towing

    engine::Event<> OnObjectAttached;
    engine::Event<> OnObjectDetached;
    engine::Event<HookState> OnHookState; // every frame

    bool IsHooked() const { return hooked; }
    const engine::Handle<TowObject>& Target() const { return towObject; } // hooked or in the volume
    engine::Box LoadBounds() const; // seen from the truck, straight behind it; empty while nothing is hooked
    float CurrentAngle() const { return currentAngle; }
    bool CanAttachObject() const { return canAttachObject; } // for good, once something was lined up

    void HookApply(); // hooks or releases

    void OnStarted() override;
    void OnFrame() override;
    void OnTriggerStay(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;
    void OnDestroyed() override { LeaveBehind(); }

private:
    // Of the joint, which exists only while something is hooked.
    struct JointSettings {
        engine::Vector3 anchor;
        engine::Vector3 axis;
        engine::Vector3 swingAxis;
        float lowTwistLimit = 0; // whole degrees
        float highTwistLimit = 0;
        float swing1Limit = 0;
        float swing2Limit = 0;
    };

    bool IsPlayers() const;
    void SaveJointSettings();
    void LoadJointSettings();
    void TakeOverRemembered();
    void LeaveBehind();
    void OnVehicleDestroyed();
    void Release();

    void AddJointToCar();
    void RemoveJointFromCar();
    void CalculateOffset();
    void AssignTowObjectWheels();
    engine::Routine PlaceObject();
    void MoveIntoPlace(float share);

    engine::Handle<engine::RigidBody> cabin;
    engine::Handle<Lotmark::Trailer> trailer;
    engine::Handle<engine::CharacterJoint> joint;
    JointSettings jointSettings;
    engine::Vector3 trailerPositionOffset; // seen from the cab
    engine::Vector3 cameraTargetOrigin;

    engine::Handle<TowObject> towObject;
    engine::RunningRoutine gliding;
    float currentAngle = 0;
    bool canAttachObject = false;
    bool hooked = false;
};

} // namespace Kordyn
