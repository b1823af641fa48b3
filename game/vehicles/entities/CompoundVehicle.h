#pragma once

#include "game/vehicles/entities/Vehicle.h"

namespace Kordyn {
class InstalledParts;
class SoundController;
} // namespace Kordyn

namespace Lotmark {

class PoweredVehicle;
class Trailer;

// The player's vehicle as the rest of the game knows it: a car alone, or a truck with its trailers. It sits
// on the car's object, and raises the events of the trailers below the same parent as its own.
class CompoundVehicle : public Vehicle {
    DESCRIBED(CompoundVehicle)

public:
    engine::Handle<PoweredVehicle> mainPoweredVehicle; // on the same object
    std::vector<engine::Handle<Vehicle>> vehicles;     // all parts, this one and the car too
    engine::Box totalBounds;                           // of the car with its trailers straight behind
    engine::Handle<Kordyn::SoundController> soundController;

    const std::string& VehicleID() const { return vehicleID; } // in the catalogue
    // By their index. That of a tow hook is among them, and inactive while nothing is hooked.
    const std::vector<engine::Handle<Lotmark::Trailer>>& Trailers() const { return trailers; }
    const std::vector<engine::Vector3>& TrailerPlaces() const { return trailerPlaces; } // when straight
    engine::Handle<Lotmark::Trailer> Trailer() const;                                   // the first, or none
    float Velocity() const;                                                             // metres per second
    void SetVelocity(float metresPerSecond);

    engine::Handle<engine::Transform> CameraTarget() const;
    void SetCameraTarget(engine::Handle<engine::Transform> target) { cameraTarget = target; }
    // What the driver's eyes move with: on a motorbike the part that leans, on a tow truck the place that the
    // camera's target leaves for a load, else that target.
    engine::Handle<engine::Transform> Seat() const { return seat ? seat : CameraTarget(); }
    bool Leans() const; // as motorbikes do

    void HandToPlayer(const engine::Ref<Kordyn::InstalledParts>& parts); // see PoweredVehicle
    // Puts the car there at rest, with its trailers straight behind. No skid mark leads to the new place.
    void PlaceAt(const engine::Vector3& position, const engine::Quaternion& rotation);
    // Asked at its first touch of a trigger. False when it was set down there.
    bool HasDrivenInto(const engine::SceneObject& trigger) const;

    // Of all parts.
    void LockPhysics() override;
    void UnlockPhysics() override;

    void OnCreated() override;

private:
    void FindParts();
    void ForwardEventsOf(Vehicle& trailer);

    std::string vehicleID;
    mutable engine::Handle<engine::Transform> cameraTarget;
    engine::Handle<engine::Transform> seat;
    std::vector<engine::Handle<Lotmark::Trailer>> trailers;
    std::vector<engine::Vector3> trailerPlaces; // seen from the car, as they were made
};

} // namespace Lotmark
