#pragma once

#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

// A wheel with a rigid tyre that feels the ground with its whole round, and moves a fender and the handlebar.
class BikeWheel : public Wheel {
    DESCRIBED(BikeWheel)

public:
    bool useSphereCast = true; // else a ray, like a car's wheel
    engine::Handle<engine::SceneObject> fenderModel;
    bool staticFenderModel = false;             // it stays up when the wheel moves
    bool rearFenderRotation = false;            // at the rear it swings about a pivot
    engine::Vector3 rearFenderRotationPosition; // that pivot, seen from this object
    engine::Handle<engine::SceneObject> steeringBar;
    float bumpStopForceFactor = 1; // kept for the bike's profile
    bool isFrontWheel = false;

    void OnStarted() override;

protected:
    engine::Vector3 SuspensionAxis() const override;
    bool FindGround() override;
    bool IsRigid() const override { return true; }
    bool HasTraction() const override;
    float SuspensionForce(float springCompression) override;
    float HubHeight() const override;
    void CalcWheelMovement() override;

private:
    void MoveFender();

    engine::Quaternion steeringBarRotation; // when straight
};

} // namespace Kordyn
