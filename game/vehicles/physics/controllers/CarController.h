#pragma once

#include "engine/physics/RigidBody.h"
#include "framework/core/properties/SmartProperty.h"

namespace Kordyn {

class Axles;
class CarDynamics;
class Drivetrain;

// What a driver asks for in one frame.
struct DriverInput {
    float throttle = 0; // pedals 0..1
    float brake = 0;
    float steer = 0; // -1 left .. 1 right
    float handbrake = 0;
    float clutch = 0;
    bool startEngine = false;
    int targetGear = 0; // the drivetrain's own to stay in it
};

// Drives the car on its object. Each frame it asks the derived class what the driver wants; each step it
// smooths that, lets the assists correct it and hands it to wheels and drivetrain.
class CarController : public engine::Component {
    DESCRIBED(CarController)

public:
    // Seconds for the whole way of a pedal or from straight to full lock, and back.
    bool smoothInput = true;
    float throttleTime = 0.1f;
    float throttleReleaseTime = 0.1f;
    float brakesTime = 0.1f;
    float brakesReleaseTime = 0.1f;
    float steerTime = 0.1f;
    float steerReleaseTime = 0.1f;
    float veloSteerTime = 0.05f; // added for each m/s
    float veloSteerReleaseTime = 0.05f;
    float steerCorrectionFactor = 0; // hastens the way back when the driver steers to the other side
    float maxThrottleInReverse = 1;
    float topSpeedInReverse = 0; // km/h at which the throttle ends; 0: none

    // The assists work above their speeds, in km/h. Thresholds are slip beyond the ideal one.
    bool steerAssistance = true;
    float SteerAssistanceMinVelocity = 20;
    bool TCS = true;
    float TCSThreshold = 0;
    float externalTCSThreshold = 0;
    float TCSMinVelocity = 20;
    bool ABS = true;
    float ABSThreshold = 0;
    float ABSMinVelocity = 20;
    bool ESP = true;
    float ESPStrength = 2;
    float ESPMinVelocity = 35;
    bool autoHandBrake = true;         // holds a slow car while no pedal is pressed
    float autoHandBrakeSpeedLimit = 3; // m/s

    // The driver's wishes of this frame. In automatic reverse the two pedals have changed places.
    float throttleInput = 0;
    float brakeInput = 0;
    float steerInput = 0;
    float handbrakeInput = 0;
    float clutchInput = 0;
    bool startEngineInput = false;
    bool brakeKey = false;
    bool accelKey = false;
    bool reverse = false;
    bool reverseSteering = false; // left and right are swapped

    // What the car got in the last step.
    float throttle = 0;
    float brake = 0;
    float steering = 0;
    float deltaSteering = 0;
    float velo = 0; // m/s along the car, either way
    float veloKmh = 0;
    bool TCSTriggered = false;
    bool ABSTriggered = false;
    bool ESPTriggered = false;
    bool autoBrake = false;

    // The player's car shares them with the rest of the game from its start on. Cruise control keeps the
    // speed at which it went on.
    engine::Ref<Nembrio::SmartProperty<bool>> SpeedControl;
    engine::Ref<Nembrio::SmartProperty<bool>> CanDriveProperty;

    void BindProperties(); // again, when a started car has become the player's
    void SetReverseSteering(const bool& isReversed) { reverseSteering = isReversed; }
    void ToggleReverseSteering() { steerInput = -steerInput; }

    void OnStarted() override;
    void OnFrame() override;
    void OnPhysicsStep() override;

protected:
    virtual DriverInput GetInput() = 0;
    virtual bool AsksForCruise() const; // in this frame
    virtual void SetSpeedLimit(const bool& isOn);
    virtual void ControlSpeed();
    virtual void DoESP();
    virtual float SecondsToSteer(bool isReturning) const; // from the middle to full lock or back

    float CruiseSpeed() const { return SpeedControl->Value() ? limitSpeedValue : 0; } // m/s; 0: none is held
    int GearAfter(bool isShiftedUp, bool isShiftedDown) const;

    engine::Handle<engine::RigidBody> body;
    engine::Handle<CarDynamics> cardynamics;
    engine::Handle<Drivetrain> drivetrain;
    engine::Handle<Axles> axles;
    float limitSpeedValue = 0; // m/s of cruise control
    float cruiseThrottle = 0;  // that has held it lately
    float maxThrottle = 1;     // that the assists allow in this step

private:
    void ChooseDirection();
    void FollowInput();
    void SmoothSteer(float wanted);
    void Assist();
    void SteerAssistance();
    void DoTCS();
    void DoABS();
    float ThrottleInReverse() const;
    void LimitThrottle();
    void HandOver();

    float steerTimer = 0; // seconds since steering assistance began
};

} // namespace Kordyn
