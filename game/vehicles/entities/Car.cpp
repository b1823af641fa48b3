/*
 * Ties a driven car to the physics and sound components on its object and to the switches that
 * controls and HUD share. PoweredVehicle binds the properties when the car is created and again
 * when it is handed to the player, and BindProperties here extends both. Steering, reversing and
 * engine calls go on to the component concerned, which Remembered looks up on first use.
 */
#include "game/vehicles/entities/Car.h"

#include "engine/animation/Animator.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Lotmark {

using namespace engine;
using Kordyn::DrivingProperties;
using Nembrio::SmartProperty;

DESCRIBE(Car) {
    c.Base<PoweredVehicle>().FIELD(insideWipers).FIELD(outsideWipers);
}

// Looks the component up until one is found and keeps it in the mutable field passed in. A miss is
// not kept, so a component that is added later is still found.
template <class T>
Handle<T> Car::Remembered(Handle<T>& known) const {
    if (!known) known = Get<T>();
    return known;
}

Handle<Kordyn::Drivetrain> Car::Drivetrain() const {
    return Remembered(drivetrain);
}

Handle<Kordyn::CarController> Car::CarController() const {
    return Remembered(carController);
}

Handle<Kordyn::Axles> Car::Axles() const {
    return Remembered(axles);
}

Handle<Kordyn::SoundController> Car::SoundController() const {
    return Remembered(soundController);
}

void Car::OnCreated() {
    PoweredVehicle::OnCreated();
    if (Drivetrain()) Drivetrain()->BLockWheels();
}

void Car::BindProperties() {
    PoweredVehicle::BindProperties();
    // T follows from the function passed, so T{} is false for the switches and 0 for FrontLights.
    // The player's car resets the shared property, another car gets one of its own.
    auto switchedOff = [this]<class T>(Ref<SmartProperty<T>> (*shared)()) {
        Ref<SmartProperty<T>> property = IsPlayers() ? shared() : Make<SmartProperty<T>>();
        property->SetValue(T{});
        return property;
    };
    Seatbelts = switchedOff(DrivingProperties::Seatbelts);
    LeftBlinkers = switchedOff(DrivingProperties::LeftBlinkers);
    RightBlinkers = switchedOff(DrivingProperties::RightBlinkers);
    EmergencyLights = switchedOff(DrivingProperties::EmergencyLights);
    FrontLights = switchedOff(DrivingProperties::HeadLights);
    wipers = switchedOff(DrivingProperties::Wipers);

    hearingCanDrive = CanDrive->ValueChanged.Add({this, &Car::HandleCanDrive});
    // The base class set CanDrive to true before the handler was added, so the sound controller is
    // told here.
    HandleCanDrive(true);
    if (Handle<Kordyn::CarDynamics> dynamics = Get<Kordyn::CarDynamics>()) dynamics->isPlayers = IsPlayers();
    if (CarController() && CarController()->SpeedControl) CarController()->BindProperties();
}

void Car::HandleCanDrive(const bool& canDrive) {
    if (SoundController()) SoundController()->canDrive = canDrive;
}

void Car::SetWipers(bool areOn) {
    wipers->SetValue(areOn);
    for (const Handle<Animator>& animator : {insideWipers, outsideWipers}) {
        if (animator) animator->Set(ParameterId::Of("IsOn"), areOn);
    }
}

bool Car::ManualReverse() const {
    return !Drivetrain()->autoReverse;
}

void Car::SetManualReverse(bool isManual) {
    Drivetrain()->autoReverse = !isManual;
}

float Car::SteeringSensitivity() const {
    return CarController() ? CarController()->steerTime : PoweredVehicle::SteeringSensitivity();
}

void Car::SetSteeringSensitivity(float seconds) {
    // Kept in the base too, which answers while there is no CarController.
    PoweredVehicle::SetSteeringSensitivity(seconds);
    if (CarController()) CarController()->steerTime = seconds;
}

void Car::StartEngine() {
    // Raises EngineStarted first, on which CompoundVehicle unlocks the physics; the sound resumes
    // after that.
    PoweredVehicle::StartEngine();
    if (SoundController()) SoundController()->Resume();
}

void Car::StopEngine() {
    PoweredVehicle::StopEngine();
    if (SoundController()) SoundController()->Finish();
}

void Car::OnVehicleCollision(const Contact& contact) {
    // Cruise control ends before the event is raised, so listeners already find it off.
    if (CarController() && CarController()->SpeedControl) CarController()->SpeedControl->SetValue(false);
    PoweredVehicle::OnVehicleCollision(contact);
}

} // namespace Lotmark
