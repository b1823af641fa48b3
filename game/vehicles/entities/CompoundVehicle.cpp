#include "game/vehicles/entities/CompoundVehicle.h"

#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/entities/Trailer.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(CompoundVehicle) {
    c.Base<Component>().FIELD(vehicleID).FIELD(cameraTarget);
}

void CompoundVehicle::OnCreated() {
    mainPoweredVehicle = Get<PoweredVehicle>();
    if (Object().Parent()) trailers = Object().Parent()->GetAllBelow<Trailer>();
    std::ranges::stable_sort(trailers, {}, [](const auto& trailer) { return trailer->index; });
}

float CompoundVehicle::Velocity() const {
    return mainPoweredVehicle->Velocity();
}

} // namespace Lotmark
