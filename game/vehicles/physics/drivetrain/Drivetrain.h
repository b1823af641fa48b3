#pragma once

#include "engine/physics/RigidBody.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/vehicles/physics/drivetrain/Clutch.h"

namespace Kordyn {

class Axles;
class CarController;
class CarDynamics;
class FuelTank;
class Wheel;

// Engine, clutch, gearbox and differential of the car on its object. Drivetrain.cpp turns the shafts,
// DrivetrainGears.cpp shifts and works the clutch, DrivetrainCurves.cpp knows what the engine can do.
class Drivetrain : public engine::Component {
    DESCRIBED(Drivetrain)

public:
    enum class Transmissions { RWD = 0, FWD = 1, AWD = 2, XWD = 3 }; // XWD: the axles marked as powered

    static constexpr float angularVelo2RPM = 9.549296f;
    static constexpr float RPM2angularVelo = 0.10471976f;
    static constexpr float KW2CV = 1.359f; // CV is the metric horsepower
    static constexpr float CV2KW = 0.7358f;
    static constexpr float stoppedRpm = 20; // below it the engine stands

    // The engine.
    float maxPower = 210; // CV
    float maxPowerRPM = 5000;
    float maxTorque = 360; // N·m
    float maxTorqueRPM = 2500;
    float minRPM = 1000; // idle
    float maxRPM = 6000;
    bool engineTorqueFromFile = false;            // the table counts instead of the two peaks
    std::vector<engine::Vector2> torqueRPMValues; // rpm and torque, by rising rpm
    bool canStall = false;
    bool revLimiter = false;
    float revLimiterTime = 0.1f; // seconds without throttle; 0 holds the speed instead
    float engineInertia = 0.3f;  // kg·m²
    float engineFrictionFactor = 0.25f;
    engine::Vector3 engineOrientation = {0, 0, 1}; // about which a free engine rocks the body
    float externalMultiplier = 1;                  // scales the inertias
    float turbo_maxrpm = 20000;

    // Gearbox and clutch.
    Transmissions transmission = Transmissions::RWD;
    std::vector<float> gearRatios = {-2.66f, 0, 2.66f, 1.91f, 1.39f, 1, 0.71f}; // one 0 for neutral is a must
    float finalDriveRatio = 6.09f;
    float drivetrainInertia = 0.02f;
    float differentialLockCoefficient = 80;
    bool shifter = false; // a lever with a place for each gear: no automatic, no time to shift
    bool automatic = true;
    bool autoReverse = true;
    float shiftUpRPM = 0; // 0: at the peak of power
    float shiftDownRPM = 2000;
    float shiftTime = 0.5f; // seconds
    bool autoClutch = true;
    float engageRPM = 1500;
    float disengageRPM = 1000;
    float clutchMaxTorque = 0;
    Clutch clutch;

    // From the driver.
    engine::Handle<CarController> carController;
    float throttle = 0; // 0..1
    bool startEngine = false;

    // How it runs.
    int gear = 1; // place in gearRatios, like the next three
    int neutral = 0;
    int first = 0;
    int firstReverse = 0;
    float ratio = 0; // of the gear and the final drive together
    bool changingGear = false;
    bool shiftTriggered = false; // for the sound of a shift, which clears it and sets the next one
    bool soundPlayed = false;
    float engineAngularVelo = 0; // rad/s
    float rpm = 0;
    float torque = 0; // N·m before and after the engine's friction
    float netTorque = 0;
    float currentPower = 0; // CV that full throttle would give now
    float idlethrottle = 0; // the least that keeps it running now
    bool revLimiterTriggered = false;
    bool revLimiterReleased = false; // for one step
    float turbo_rpm = 0;
    float turbo_pressure = 1;
    float velo = 0;               // m/s along the car, either way
    bool fuel = true;             // not all tanks are empty
    float instantConsumption = 0; // litres per second
    float currentConsumption = 0; // litres per 100 km
    std::vector<engine::Handle<Wheel>> poweredWheels;
    std::vector<engine::Handle<FuelTank>> fuelTanks;

    // The peaks after friction, found by CalcValues.
    float maxNetPower = 0;
    float maxNetPowerRPM = 0;
    float maxNetTorque = 0;
    float maxNetTorqueRPM = 0;
    float originalMaxPower = 210;

    // It begins one frame after its start, so that others can still change its settings.
    bool IsRunning() const { return isRunning; }
    bool IsCoupled() const { return ratio != 0 && clutch.GetClutchPosition() != 0; } // engine and wheels
    bool OnGround() const;                                                           // any powered wheel
    virtual void SetTransmission(Transmissions layout);
    // While blocked, it neither feels nor drives the wheels.
    void BLockWheels() { blockWheels = true; }
    void UnlockWheels() { blockWheels = false; }

    void Shift(int newGear); // ignored during a shift, and with a closed clutch that is not automatic
    void EngageClutch();     // one step further
    void DisengageClutch();
    void StartEngine();
    int GearOnItsWay() const { return changingGear ? nextGear : gear; }
    void ComeToRest(); // in neutral, with the shafts standing

    // The tanks empty by this many litres per 100 km at this many km/h in the last gear.
    void SetFuelConsumptionAtConstantSpeed(float litres) {
        fuelConsumptionAtCostantSpeed = std::max(litres, 0.0f);
    }
    float FuelConsumptionSpeed() const { return fuelConsumptionSpeed; }
    void SetFuelConsumptionSpeed(float kmh) { fuelConsumptionSpeed = std::max(kmh, 1.0f); }

    // N·m at full throttle, times the factor.
    float CalcEngineTorque(float factor, float atRpm) const;
    float CalcEngineTorqueInt_reference(float factor, float atRpm) const; // of a typical engine as strong
    float CalcEngineFrictionTorque(float factor, float atRpm) const;
    float CalcEnginePower(float atRpm, bool total, float factor) const; // CV; `total`: less the friction
    float CalcRPMAtSpeedInLastGear(float kmh) const;
    float CalculateMaxSpeed() const; // km/h at the peak of power in the last gear
    // To be called after the engine changed. `setMaxPower` takes the two peaks from the curve.
    void CalcValues(float externalFactor, bool setMaxPower);
    void CalcIdleThrottle();
    void CalcClutchTorque();

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnPhysicsStep() override;

private:
    void BeginToRun();
    float Handling() const;
    float FeelWheels();
    void BurnFuel();
    float EngineImpulse();
    float StarterTorque();
    void LimitEngineSpeed();
    void TurnShafts(float wheelSpin);
    void DriveWheels(float wheelSpin);
    void RunRevLimiter();
    bool IsHeldByAutoBrake() const;

    void FindNeutral();
    void WorkClutch();
    void DoGearShifting();
    void ChooseGear();
    bool IsClutchPressed() const;

    float CalcEngineTorqueInt(float atRpm) const;
    float CalcEngineTorqueExt(float atRpm) const;
    float KmhPerRpmInLastGear() const;

    engine::Handle<engine::RigidBody> body;
    engine::Handle<CarDynamics> carDynamics;
    engine::Handle<Axles> axles;
    engine::Ref<Nembrio::SmartProperty<float>> rpmNormalizedProperty;
    std::int64_t startFrame = 0;
    bool isRunning = false;
    bool blockWheels = false;

    float fuelConsumptionAtCostantSpeed = 4.3f;
    float fuelConsumptionSpeed = 130;
    float RPMAtSpeedInLastGear = 0;

    float maxPowerKW = 0;
    float maxPowerEngineTorque = 0; // what friction is measured by
    float idleNetTorque = 0;
    float idlethrottleMinRPMDown = 0;

    // The starter cranks in pulses.
    float startThrottle = 0;
    float startTorque = 0;
    double nextStartImpulse = 0;
    std::optional<double> startImpulseEnd;
    float revLimiterTimer = 0;

    int nextGear = 0;
    bool shiftImmediately = false;
    std::optional<double> shiftBegan;
    double nextAutomaticShift = 0; // not before this time
    bool engaging = false;
    float clutchPosition = 0; // of the automatic clutch

    // Of the powered wheels together.
    float differentialSpeed = 0; // rad/s
    float rotationalInertia = 0;
    float wheelImpulse = 0;
    float slipRatio = 0;
    float idealSlipRatio = 0;
    float netTorqueImpulse = 0;
    float clutchDragImpulse = 0;
};

} // namespace Kordyn
