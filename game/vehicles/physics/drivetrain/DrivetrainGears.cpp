/*
 * Changes gears and works the clutch, while the shafts are turned elsewhere. Shift only notes the
 * wanted gear, and DoGearShifting carries it out in the physics steps that follow; ChooseGear
 * calls Shift for the automatic gearbox. A timed shift keeps changingGear set until its time is
 * over and the clutch has closed, or need not close, and new requests are dropped until then.
 */
#include "framework/core/logging/Log.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Kordyn {

using namespace engine;

// Searches from the back, so the last 0 counts. The default ratios give neutral 1, first 2 and
// firstReverse 0. Without a 0 all three keep their old values.
void Drivetrain::FindNeutral() {
    auto found = std::find(gearRatios.rbegin(), gearRatios.rend(), 0.0f);
    if (found == gearRatios.rend()) {
        return Nembrio::Log::ErrorFormat(
            "Kordyn: Neutral gear (a gear with value 0) is missing in gearRatios array. "
            "Neutral gear is mandatory ({0})",
            Object().Name());
    }
    neutral = int(gearRatios.rend() - found) - 1;
    first = neutral + 1;
    firstReverse = neutral - 1;
}

bool Drivetrain::IsClutchPressed() const {
    return carController && carController->clutchInput != 0;
}

void Drivetrain::WorkClutch() {
    if (!autoClutch) return;
    bool isHandbrakeOn = carController && carController->handbrakeInput != 0;
    bool isHeldOpen = IsClutchPressed() || isHandbrakeOn || ratio == 0;
    // Closing begins at engageRPM but, once begun, goes on at lower speeds too.
    if ((rpm >= engageRPM || engaging) && !isHeldOpen && clutch.GetClutchPosition() != 1) EngageClutch();
    // The handbrake halts a closing clutch half way, where the idling engine would drag the car on for ever.
    if (rpm <= disengageRPM && (!engaging || isHandbrakeOn)) DisengageClutch();
}

// At low revs it closes only as far as the engine can bear, and opens again when it drags the engine down.
void Drivetrain::EngageClutch() {
    float seconds = 0.1f; // for the whole way
    float direction = 1;
    if (rpm < 0.5f * maxPowerRPM) {
        // Both impulses come from the step before. A drag of 3 against 4 from the engine means
        // 0.75 s for the whole way, and 0 / 0 counts as 1 s.
        float strain = clutchDragImpulse / netTorqueImpulse;
        seconds = std::isnan(strain) ? 1 : std::clamp(strain, 2 * Clock::StepTime(), 1.0f);
        if (clutchDragImpulse >= netTorqueImpulse && netTorque >= 1) direction = -1;
    }
    clutchPosition = Clamp01(clutchPosition + direction * FrameTime() / seconds);
    clutch.SetClutchPosition(clutchPosition);
    engaging = clutchPosition != 1;
    if (!engaging) changingGear = false;
}

// Leaves engaging as it is, so an interrupted closing can resume below engageRPM. ComeToRest
// clears it separately.
void Drivetrain::DisengageClutch() {
    clutchPosition = 0;
    clutch.SetClutchPosition(0);
}

void Drivetrain::Shift(int newGear) {
    if (newGear < 0 || newGear >= std::ssize(gearRatios) || changingGear) return;
    if (!autoClutch && clutch.GetClutchPosition() != 0) return;
    soundPlayed = false;
    // While time stands still no shift begins.
    changingGear = Clock::TimeScale() != 0;
    nextGear = newGear;
    bool isPullingAway = gear == neutral && (newGear == first || newGear == firstReverse);
    shiftImmediately = newGear == neutral || isPullingAway || shifter;
}

void Drivetrain::DoGearShifting() {
    if (!changingGear) return shiftBegan.reset();
    if (shiftImmediately) {
        gear = nextGear;
        if (gear != neutral) shiftTriggered = true;
        changingGear = false;
        return;
    }
    // Away from idle idlethrottle is 0, so the throttle must be fully released before the shift
    // starts to count its time.
    if (automatic && throttle > idlethrottle * 1.1f) return; // the controller is taking it back
    if (!shiftBegan) shiftBegan = GameTime();
    // With a shiftTime of 0.5 s, neutral is in from 0.165 s and the new gear from 0.33 s, and from
    // 0.5 s the clutch is no longer held open.
    float progress = float(GameTime() - *shiftBegan) / shiftTime;
    if (progress < 1) DisengageClutch();
    if (progress >= 0.33f) gear = progress >= 0.66f ? nextGear : neutral;
    if (progress >= 0.66f && !soundPlayed) shiftTriggered = true;
    // Otherwise the shift lasts until the automatic clutch has closed.
    if (progress >= 1 && (rpm < engageRPM || IsClutchPressed())) changingGear = false;
}

void Drivetrain::ChooseGear() {
    autoClutch = true;
    if (changingGear || engaging || clutch.GetClutchPosition() == 0) return;
    bool mayShift = GameTime() >= nextAutomaticShift && OnGround();
    int higher = gearRatios[std::size_t(gear)] > 0 ? 1 : -1; // reverse gears count downwards
    // The slip is that of the last step. With 0 / 0 the comparison fails, which rules out shifting
    // up.
    bool isGripping = std::abs(slipRatio / idealSlipRatio) <= 1;
    bool isLowest = gear == first || gear == firstReverse || gear == neutral || gear == 0;
    if (rpm >= shiftUpRPM && gear < std::ssize(gearRatios) - 1 && isGripping && clutch.speedDiff < 50) {
        if (mayShift) Shift(gear + higher);
    } else if (rpm <= shiftDownRPM && !isLowest && std::abs(clutch.speedDiff) < 50 && mayShift) {
        // From place 5 of the default gears a car at 3 m/s or more drops to 4, a slower one
        // straight to first.
        Shift(velo >= 3 ? gear - higher : first);
    } else {
        return;
    }
    nextAutomaticShift = GameTime() + 1.5f * shiftTime;
}

} // namespace Kordyn
