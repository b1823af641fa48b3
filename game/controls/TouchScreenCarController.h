#pragma once

#include "game/controls/SteeringInputs.h"
#include "game/vehicles/physics/controllers/CarController.h"

namespace Steering {

// The one way into the player's car: it reads the properties that keys, gamepad and the controls on the
// screen write. A car that is not the player's gets no input.
class TouchScreenCarController : public Kordyn::CarController {
    DESCRIBED(TouchScreenCarController)

public:
    // Gears of the drivetrain. Any target above the forward one leaves the choice to the gearbox.
    int targetAutomaticValue = 3;
    int targetForwardValue = 2;
    int targetReverseValue = 0;
    int inputTargetGear = 0;

    bool limitSpeed = false;
    float speedLimit = 58;             // km/h
    float limitedThrottleValue = 0.3f; // at most, above the limit
    bool canDrive = true;              // otherwise it is held, in neutral

    // In place of steerTime, steerReleaseTime and veloSteerTime for a stick, which takes its time by itself.
    float stickSteerTime = 0.12f;
    float stickVeloSteerTime = 0.008f;

    const KordynSteeringInput* Inputs() const { return inputs.get(); } // none until it is the player's

    void SetTargetGear(int gear); // and the gear stick with it

    void OnStarted() override;

protected:
    Kordyn::DriverInput GetInput() override;
    bool AsksForCruise() const override { return false; } // DrivingKeys does, within lock and focus
    float SecondsToSteer(bool isReturning) const override;

private:
    static constexpr int neutralGear = 1;

    void ConnectIfPlayers();
    void OnTargetGearChanged(const int& forwardGear);
    void FollowGearStick(const bool& isShown);
    int ChooseGear();

    std::unique_ptr<KordynSteeringInput> inputs;
};

} // namespace Steering
