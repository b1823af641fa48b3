#pragma once

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Kordyn {
class InstalledParts;
}

namespace Lotmark {
class VehicleInfo;
}

namespace Lotmark::Garage {

// Which cars the player has crafted, and what they earn.
class CarStateManager {
public:
    static int GetCraftedVehiclesNumber();
    static int GetVehicleUpgradeNumber(const std::string& vehicleId);
    // Those of its upgrade level; none for a car as it was built.
    static engine::Ref<Kordyn::InstalledParts> GetInstalledParts(const std::string& vehicleId);
    static int GetSummaryIdleIncome(); // for each idle interval, in the default currency

    inline static engine::Event<const engine::Ref<VehicleInfo>&> VehicleInfoCrafted;
};

} // namespace Lotmark::Garage
