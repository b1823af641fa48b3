#pragma once

#include "engine/physics/RigidBody.h"

namespace Kordyn {

class Drivetrain;

// A child of the car that becomes a body fixed to it, and gets lighter as the engine burns its fuel.
class FuelTank : public engine::Component {
    DESCRIBED(FuelTank)

public:
    float TankCapacity() const { return tankCapacity; }
    void SetTankCapacity(float litres);
    float CurrentFuel() const { return currentFuel; }
    void SetCurrentFuel(float litres) {
        currentFuel = std::clamp(litres, 0.0f, std::max(tankCapacity, 0.0f));
    }
    float TankWeight() const { return tankWeight; } // when empty
    void SetTankWeight(float kilograms) { tankWeight = kilograms > 0 ? kilograms : 0.001f; }
    float FuelDensity() const { return fuelDensity; }
    void SetFuelDensity(float kilogramsPerLitre) { fuelDensity = std::max(kilogramsPerLitre, 0.0f); }

    void OnStarted() override;
    void OnPhysicsStep() override;

private:
    float tankCapacity = 50;
    float currentFuel = 50;
    float tankWeight = 10;
    float fuelDensity = 0.73722f;
    engine::Handle<engine::RigidBody> body;
    engine::Handle<Drivetrain> drivetrain;
};

} // namespace Kordyn
