#pragma once

#include "engine/base/Handle.h"
#include "engine/base/Ref.h"

namespace Lotmark {

class CompoundVehicle;
class GameplayState;
class VehicleInfo;
namespace Cameras {
class LotmarkCamera;
}

// What the player drives. Outside of the gameplay, and between two cars, there is none.
class PlayersCar {
public:
    static const engine::Handle<CompoundVehicle>& Vehicle() { return vehicle; }
    static const engine::Ref<VehicleInfo>& Info() { return info; } // its entry in the catalogue
    static const engine::Ref<Cameras::LotmarkCamera>& Camera() { return camera; }

private:
    friend GameplayState;

    inline static engine::Handle<CompoundVehicle> vehicle;
    inline static engine::Ref<VehicleInfo> info;
    inline static engine::Ref<Cameras::LotmarkCamera> camera;
};

} // namespace Lotmark
