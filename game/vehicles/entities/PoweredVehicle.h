#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/vehicles/entities/Vehicle.h"

namespace Kordyn {
class InstalledParts;
}

namespace Lotmark {

// A vehicle with an engine. It needs a rigid body on its object.
//
// Its properties are its own until it is handed to the player, which happens before it starts; from then on
// they are those that controls and HUD know. So take them in OnStarted, not in OnCreated.
class PoweredVehicle : public Vehicle {
    DESCRIBED(PoweredVehicle)

public:
    engine::Ref<Nembrio::SmartProperty<bool>> CanDrive;

    engine::Event<> EngineStarted;
    engine::Event<> EngineStopped;
    // With its parts, or none when it is as it was built.
    engine::Event<const engine::Ref<Kordyn::InstalledParts>&> HandedToPlayer;

    // Metres per second before the last physics step, so a contact's handler reads the speed of the impact.
    float Velocity() const { return velocity; }
    void SetVelocity(float metresPerSecond) { velocity = metresPerSecond; }
    float DrivingDirection() const { return drivingDirection; } // along its nose: negative while it reverses

    virtual bool ManualReverse() const { return manualReverse; } // the brake pedal does not reverse
    virtual void SetManualReverse(bool isManual) { manualReverse = isManual; }
    virtual float SteeringSensitivity() const { return steeringSensitivity; } // seconds to full lock
    virtual void SetSteeringSensitivity(float seconds) { steeringSensitivity = seconds; }

    virtual void StartEngine() { EngineStarted.Raise(); }
    virtual void StopEngine() { EngineStopped.Raise(); }

    bool IsPlayers() const { return isPlayers; } // the one whom this machine's controls belong to
    void HandToPlayer(const engine::Ref<Kordyn::InstalledParts>& parts); // only the first call counts

    void OnCreated() override;
    void OnPhysicsStep() override;

protected:
    // Takes the shared properties or fresh ones, as IsPlayers says, and resets them.
    virtual void BindProperties();

private:
    float velocity = 0;
    float drivingDirection = 0;
    float steeringSensitivity = 0;
    bool manualReverse = false;
    bool isPlayers = false;
};

} // namespace Lotmark
