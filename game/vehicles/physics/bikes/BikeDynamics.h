#pragma once

#include "game/vehicles/physics/CarDynamics.h"

namespace Kordyn {

// Makes a motorbike of its object. The body never rolls; only the picture of its chassis leans.
class BikeDynamics : public CarDynamics {
    DESCRIBED(BikeDynamics)

public:
    bool useWheelie = false;
    bool disableOnSteer = true;
    bool useOnAllGears = false;                          // else in first gear only
    float wheelieStopForce = 8000;                       // N·m that press the nose down at the largest angle
    float maxWheelieAngle = 40;                          // degrees
    engine::Vector3 wheelieCenterOfMass = {0, 1, -0.5f}; // how far full throttle shifts it
    bool DoWheelie = false;                              // it does one now

    // Degrees of lean for each radian per second of turning.
    engine::Handle<engine::SceneObject> chassis;
    float chassisVerticalLean = 2;
    float chassisForwardHorizontalLean = 12;
    float chassisReverseHorizontalLean = 1;
    float leanSpeed = 2;      // per second
    float horizontalLean = 0; // degrees now
    float verticalLean = 0;

    engine::Handle<engine::Transform> pedalsChainRing;
    float velo2 = 0; // m/s, negative in reverse

    void SetWheelsParams() override;
    void SetController(Controller kind) override; // a bike is always driven by an external one

    static float FixAngle(float degrees) { return degrees >= 180 ? degrees - 360 : degrees; }
    // Goes on beyond `to`, by this share of the way.
    static engine::Vector3 FromTo(const engine::Vector3& from, const engine::Vector3& to, float amount);
    static engine::Vector3 OrthoNormalize(const engine::Vector3& a, const engine::Vector3& b);
    static void AddTorqueAtPosition(engine::RigidBody& target, const engine::Vector3& torque,
                                    const engine::Vector3& position);

    void OnStarted() override;
    void OnPhysicsStep() override;
    void OnFrame() override;

protected:
    bool CanWear(Tires) const override { return true; }

private:
    void StandUpright();
    void Lean();
    void ShowLean();
    void Wheelie();

    engine::Vector3 centerOfMassPosition;             // of the marker at first
    float horizontalDirLean = 0;                      // the lean of the direction that it last rode in
    engine::Vector3 chassisAngles, lastChassisAngles; // degrees after the last two steps
    double leanedAt = 0;                              // seconds
};

} // namespace Kordyn
