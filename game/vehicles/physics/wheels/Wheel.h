#pragma once

#include "engine/physics/Queries.h"
#include "engine/physics/RigidBody.h"
#include "game/vehicles/physics/PhysicsMaterialData.h"
#include "game/vehicles/physics/wheels/Tire.h"

namespace Kordyn {

class Axles;
class CarDynamics;
class Drivetrain;
class ISkidParticles;
class Skidmarks;

enum class WheelPos { FRONT_LEFT = 0, FRONT_RIGHT = 1, REAR_LEFT = 2, REAR_RIGHT = 3 };

// One wheel below a car's body: a ray finds the ground, and spring, damper and tyre push the body. Wheel.cpp
// sets it up and shows it, WheelSuspension.cpp is its step, WheelGrip.cpp what the tyre makes of the road.
class Wheel : public engine::Component {
    DESCRIBED(Wheel)

public:
    // Of this wheel alone.
    engine::Handle<engine::SceneObject> model;        // what spins, steers and follows the spring
    engine::Handle<engine::SceneObject> caliperModel; // the same without spinning
    bool autoCalculateRadius = true;                  // from the first mesh below it
    float radius = 0.34f;                             // m, without load
    float rimRadius = 0;                              // 0: follows from the radius
    float width = 0.2f;
    float mass = 50;                  // kg; raised to what the length of the step can bear
    float rotationalInertia = 0;      // kg·m²; at least that of a disc
    float wheelFrictionTorque = 0.5f; // N·m of the bearing
    bool tirePressureEnabled = true;  // the tyre is a spring of its own
    bool tirePuncture = false;

    // Copied from its axle by CarDynamics; see Axle.
    WheelPos wheelPos = WheelPos::FRONT_LEFT;
    float suspensionTravel = 0.2f;
    float suspensionRate = 20000;
    float bumpRate = 4000;
    float reboundRate = 4000;
    float fastBumpFactor = 0.3f;
    float fastReboundFactor = 0.3f;
    float pressure = 200;
    float optimalPressure = 200;
    float maxSteeringAngle = 33;
    float camber = 0;
    float deltaCamber = 0;
    float brakeFrictionTorque = 1500;
    float handbrakeFrictionTorque = 0;
    float forwardGripFactor = 1;
    float sidewaysGripFactor = 1;
    float handlingMultiplier = 1; // above 1 the tyre bears more slip
    int axleWheelsLength = 0;
    int axlesNumber = 0; // the wheel rests until the car has told it
    Tire tire;

    // Written by the other parts of the car.
    float brake = 0; // 0..1
    float handbrake = 0;
    float steering = 0; // -1..1
    float deltaSteering = 0;
    float antiRollBarForce = 0;
    bool isPowered = false;
    float drivetrainInertia = 0;
    float lockingTorqueImpulse = 0;
    float gripSlip = 0; // both add to the grip of the ground
    float gripVelo = 0;

    // The ground that it touched last.
    bool onGroundDown = false;
    engine::RayHit hitDown;
    int skidParticlesIndex = 0; // place of that ground in the car's list
    SurfaceType surfaceType = SurfaceType::track;
    float gripMaterial = 1;
    float rollingFrictionCoefficient = 0.018f;
    float staticFrictionCoefficient = 1;
    bool isSkidSmoke = true;
    bool isSkidMark = true;
    bool isDirty = false;
    float slipVeloThreshold = 2; // m/s of slip from which it leaves marks
    float slipSmokeVeloThreshold = 3;
    const PhysicsMaterialData& Ground() const;

    // What its last step found.
    float compression = 0;  // m of the spring
    float radiusLoaded = 0; // from the hub to the ground
    float normalForce = 0;  // N that it carries
    float suspensionForce = 0;
    bool rimScraping = false;
    float angularVelocity = 0; // rad/s
    float rotation = 0;        // radians that the model has spun
    float wheelTireVelo = 0;   // m/s of the tread
    float wheelImpulse = 0;    // N·m·s that it gives the drive shaft
    float slipRatio = 0;
    float slipAngle = 0; // degrees
    float idealSlipRatio = 0;
    float idealSlipAngle = 0;
    float longitudinalSlip = 0; // 1 at the best grip
    float lateralSlip = 0;
    float slipVelo = 0; // m/s at which it slides
    float slipVeloSmoke = 0;
    float longitudinalSlipVelo = 0;
    float lateralSlipVelo = 0;
    float Fx = 0; // N forwards
    float Fy = 0; // N to the right
    float Mz = 0; // N·m that turn it straight; only with force feedback

    bool IsRear() const { return wheelPos > WheelPos::FRONT_RIGHT; }
    void SetModel(engine::Handle<engine::SceneObject> newModel) { model = newModel; }
    void InitWheel();                             // after its camber, measures or pressure changed
    void CalculateIdealSlipRatioIdealSlipAngle(); // after its tyre changed
    void ResetSkidmarks() { lastSkid = -1; }      // the next mark begins a new trail
    void ComeToRest();                            // after the car was put elsewhere
    float CalculateFractionalMass() const;        // kg of the car that rest on it

    void OnCreated() override;
    void OnStarted() override;
    void OnPhysicsStep() override;
    void OnFrame() override;

protected:
    virtual engine::Vector3 SuspensionAxis() const;
    virtual bool FindGround();                        // fills hitDown
    virtual bool IsRigid() const { return false; }    // air plays no role in its tyre
    virtual bool HasTraction() const { return true; } // while it touches the ground
    virtual float SuspensionForce(float springCompression);
    virtual float HubHeight() const { return compression - suspensionTravel; } // m above its object
    virtual void CalcWheelMovement();

    float SpringAndDamperForce(float springCompression);
    engine::Quaternion Steered() const; // in its object's axes

    engine::Handle<Axles> axles;
    engine::QueryFilter groundFilter;
    engine::Vector3 pos; // where the spring is fixed to the body, in the world
    engine::Vector3 up;  // along the spring

private:
    void MeasureModel();
    void SetTireStiffness();
    void CalcSkidmarks();
    void CalcSkidSmoke();
    const ISkidParticles* SkidOverrides() const;

    void LeaveGround();
    void RollOverEdge(); // at walking pace
    void Carry(const engine::Vector3& hub);
    bool HasCarcass() const { return pressure != 0 && tirePressureEnabled && !tirePuncture && !IsRigid(); }
    void FeelPressure();
    float TireForce();
    float BumpStopForce(float overTravel) const;
    float NextSpin() const;
    void LeanOnCarcass();
    void HoldOnSlope(const engine::Vector3& hub);
    float BrakeShare() const;
    void MeasureSlide();

    void ReadGround();
    engine::Vector3 RoadForce();
    void CalcForces(float inclination);
    void IntegrateSlip();
    float CalcWheelImpulse() const;

    engine::Handle<engine::RigidBody> body;
    engine::Handle<CarDynamics> cardynamics;
    engine::Handle<Drivetrain> drivetrain;
    engine::Handle<Skidmarks> skidmarks;
    engine::Handle<ISkidParticles> skidSmoke;
    float localScale = 1; // from metres to the units of its object
    float velo = 0;       // km/h of the car
    int lastSkid = -1;

    // The contact, in the world.
    engine::Vector3 wheelVelo;
    engine::Vector3 right;         // along the steered axle
    engine::Vector3 rightNormal;   // the same in the plane of the road
    engine::Vector3 forwardNormal; // the way it rolls
    float wheelRoadVelo = 0;       // m/s along these two
    float wheelRoadVeloLat = 0;
    float cos = 1; // between the ground's normal and the spring

    // Spring and carcass.
    float springLength = 0;
    float normalVelocity = 0; // m/s; positive while the spring is pressed
    float deltaVelocity = 0;  // its change in this step
    float damperForce = 0;
    float tireForce = 0;
    float deflectionVelocity = 0;
    float sidewallHeight = 0;
    float verticalTireStiffness = 0; // N/m
    float lateralTireStiffness = 0;
    float longitudinalTireStiffness = 0;
    float tireDampingRate = 0;

    // Grip and spin.
    float gripPressure = 1;
    float effectiveGrip = 1; // of ground, pressure, load and helpers together
    float differentialSlipRatio = 0;
    float tanSlipAngle = 0;
    float relaxLong = 0; // m that it rolls until its slip has built up
    float relaxLat = 0;
    float totalFrictionTorque = 0;
    float roadTorqueImpulse = 0;
};

} // namespace Kordyn
