#pragma once

#include "engine/physics/RigidBody.h"

namespace Kordyn {

class Axles;
class CarDynamics;

// Lets three helpers act on the car on its object when it slides at speed; a derived class says how.
class Modifier : public engine::Component {
    DESCRIBED(Modifier)

public:
    float minVelocity = 35;       // km/h
    float overallStrength = 0.5f; // 0..1
    float COGHelperStrength = 1;
    float torqueHelperStrength = 1;
    float gripHelperStrength = 1;

    // Of the last step.
    float veloKmh = 0;
    float lateralSlip = 0; // of the wheel that slides most; 1 is its best grip
    float COGYShift = 0;   // m that the centre of mass is lowered
    float torque = 0;      // N·m against the slide
    float gripSlip = 0;    // both add to the grip of all wheels
    float gripVelo = 0;

    void OnStarted() override;
    void OnPhysicsStep() override;
    void OnDisabled() override;

protected:
    virtual void COGHelper(float absLateralSlip, float strength) = 0;
    virtual void TorqueHelper(float signedLateralSlip, float strength) = 0;
    virtual void GripHelper(float absLateralSlip, float strength) = 0;
    virtual void ResetParameters() = 0;

    void SetCOGYPosition(float shift); // down from where the car has put it

    engine::Handle<engine::RigidBody> body;
    engine::Handle<CarDynamics> carDynamics;
    engine::Handle<Axles> axles;

private:
    float MaxLateralSlip() const;
};

} // namespace Kordyn
