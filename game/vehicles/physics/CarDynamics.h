#pragma once

#include "engine/physics/RigidBody.h"
#include "game/vehicles/physics/PhysicsMaterialData.h"
#include "game/vehicles/physics/wheels/TireParameters.h"

namespace Kordyn {

struct Axle;
class Axles;
class CarController;
class Drivetrain;
class Skidmarks;
class Wheel;

// Makes a car of the body, axles and controller on its object: it sets the wheels up, holds the centre of
// mass, ties the springs of each axle together and measures how the load lies.
class CarDynamics : public engine::Component {
    DESCRIBED(CarDynamics)

public:
    enum class Controller { axis = 0, mouse = 1, mobile = 2, external = 3 };

    Controller controller = Controller::axis;
    engine::Handle<engine::Transform> centerOfMass; // a child that marks it; made at the start when missing
    float inertiaFactor = 1;                        // scales the body's inertia at the start
    float frontRearWeightRepartition = 0.5f;        // front share; measured from the first load on
    float frontRearBrakeBalance = 0.65f;            // 1: all at the front
    float frontRearHandBrakeBalance = 0;
    float transitionDamperVelo = 0.3f; // m/s from which dampers use their fast rates
    float dampAbsRoadVelo = 8;         // m/s; slower tyres lose their slip as if they rolled this fast
    float handlingMultiplier = 1;      // scales the engine, and the slip that the other axles bear
    float tiresMultiplier = 1;         // scales the slip that front and rear tyres bear
    float airDensity = 1.2041f;        // kg/m³
    bool enableForceFeedback = false;
    engine::Handle<Skidmarks> skidmarks;              // when missing, those of the scene
    std::vector<PhysicsMaterialData> physicMaterials; // the first one stands for all that are not listed

    bool isPlayers = true; // only that car shares the DrivingProperties and hears the cruise key
    engine::Handle<CarController> carController; // the one that drives
    float velo = 0;                              // m/s along the car, either way
    float normalForceF = 0;                      // N on a front wheel
    float normalForceR = 0;
    float factor = 1;              // falls to 0.25 as the load leaves its resting split
    float forceFeedback = 0;       // N·m on a steered wheel
    float fixedTimeStepScalar = 1; // 0.02 s, for which all is tuned, by the length of a step
    float invFixedTimeStepScalar = 1;
    engine::Vector3 markerPosition;         // where the centre of mass was put; helpers shift it from there
    engine::Vector3 originalMarkerPosition; // the same at the start

    // These three hand the settings of the axles to the wheels, and may be called again when they changed.
    virtual void SetWheelsParams();
    void SetBrakes();
    void SetTiresType();
    // False for a kind that this vehicle can't wear; the wheel then keeps its tyre.
    bool LoadTiresData(Wheel& wheel, Tires tires) const;

    // Adds or enables a built-in controller and disables the others. `external` leaves the car to any other.
    virtual void SetController(Controller kind);
    // Tells all parts of the car that this one drives.
    void UseController(engine::Handle<CarController> driver);
    void SetCenterOfMass(std::optional<engine::Vector3> position = std::nullopt); // none: where its marker is

    float GetCentrifugalAccel() const; // side force of the mean wheel by the car's mass
    float SlipVelo() const;            // m/s, mean of the wheels
    bool AllWheelsOnGround() const;    // one is enough
    void FixPhysics();
    void MeetSpeed(); // that its body got at once; the next step would take it for a standing car
    // The sizes of the colliders added up, without wheels and tanks.
    static engine::Vector3 BoundingSize(std::span<const engine::Handle<engine::Collider>> colliders);
    static float RoundTo(float value, int precision); // halves go to the even neighbour

    void OnCreated() override;
    void OnStarted() override;
    void OnPhysicsStep() override;

protected:
    virtual bool CanWear(Tires tires) const { return tires <= Tires::truck_rear; }
    static void CopySuspension(const Axle& axle, Wheel& wheel);
    void StartWheels();
    void MeasureStep();
    float ForwardSpeed() const; // m/s, negative in reverse
    void MeasureLoad();

    engine::Handle<engine::RigidBody> body;
    engine::Handle<Axles> axles;
    engine::Handle<Drivetrain> drivetrain;

private:
    template <class T>
    void SwitchController(bool isWanted);
    void MeasureForceFeedback();

    engine::Vector3 originalCenterOfMass; // that the colliders give
    engine::Vector3 deltaCenterOfMass;    // from the marker to there
    float loadRatio = 0;                  // front by rear, as last measured
    float restingLoadRatio = 0;           // as the centre of mass would have it
};

} // namespace Kordyn
