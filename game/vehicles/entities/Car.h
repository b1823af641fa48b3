#pragma once

#include "game/vehicles/entities/PoweredVehicle.h"

namespace engine {
class Animator;
}

namespace Kordyn {
class Axles;
class CarController;
class Drivetrain;
class SoundController;
} // namespace Kordyn

namespace Lotmark {

// A vehicle that the car physics drives, with its lights and other switches. Its wheels are not driven until
// KordynToLotmark frees them.
class Car : public PoweredVehicle {
    DESCRIBED(Car)

public:
    engine::Handle<engine::Animator> insideWipers; // both may be none; they get the flag "IsOn"
    engine::Handle<engine::Animator> outsideWipers;

    engine::Ref<Nembrio::SmartProperty<bool>> Seatbelts;
    engine::Ref<Nembrio::SmartProperty<bool>> LeftBlinkers;
    engine::Ref<Nembrio::SmartProperty<bool>> RightBlinkers;
    engine::Ref<Nembrio::SmartProperty<bool>> EmergencyLights;
    engine::Ref<Nembrio::SmartProperty<int>> FrontLights; // 0 is off
    bool Wipers() const { return wipers->Value(); }
    void SetWipers(bool areOn);

    // Those on its object.
    engine::Handle<Kordyn::Drivetrain> Drivetrain() const;
    engine::Handle<Kordyn::CarController> CarController() const;
    engine::Handle<Kordyn::Axles> Axles() const;
    engine::Handle<Kordyn::SoundController> SoundController() const;

    bool ManualReverse() const override;
    void SetManualReverse(bool isManual) override;
    float SteeringSensitivity() const override;
    void SetSteeringSensitivity(float seconds) override;
    void StartEngine() override;
    void StopEngine() override;
    void OnVehicleCollision(const engine::Contact& contact) override; // ends cruise control

    void OnCreated() override;

protected:
    void BindProperties() override;

private:
    template <class T>
    engine::Handle<T> Remembered(engine::Handle<T>& known) const;
    void HandleCanDrive(const bool& canDrive);

    engine::Ref<Nembrio::SmartProperty<bool>> wipers;
    engine::Subscription hearingCanDrive;
    mutable engine::Handle<Kordyn::Drivetrain> drivetrain;
    mutable engine::Handle<Kordyn::CarController> carController;
    mutable engine::Handle<Kordyn::Axles> axles;
    mutable engine::Handle<Kordyn::SoundController> soundController;
};

} // namespace Lotmark
