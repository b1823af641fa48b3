#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class PoweredVehicle;
class Trailer;

// The player's vehicle as the rest of the game knows it: a car alone, or a truck with its trailers.
class CompoundVehicle : public engine::Component {
    DESCRIBED(CompoundVehicle)

public:
    engine::Handle<PoweredVehicle> mainPoweredVehicle; // on the same object

    const std::string& VehicleID() const { return vehicleID; } // in the catalogue
    const std::vector<engine::Handle<Trailer>>& Trailers() const { return trailers; }
    float Velocity() const; // metres per second

    engine::Handle<engine::Transform> CameraTarget() const { return cameraTarget; }
    void SetCameraTarget(engine::Handle<engine::Transform> target) { cameraTarget = target; }

    void OnCreated() override;

private:
    std::string vehicleID;
    engine::Handle<engine::Transform> cameraTarget;
    std::vector<engine::Handle<Trailer>> trailers;
};

} // namespace Lotmark
