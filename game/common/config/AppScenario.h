#pragma once

#include "engine/reflect/Describe.h"

namespace Lotmark {

class LotmarkMission;
class VehicleInfo;
namespace Garage {
class GarageInfo;
}

// A game mode that has only some of the vehicles, garages and missions, and a progress of its own.
class AppScenario : public engine::Described {
    DESCRIBED(AppScenario)

public:
    static constexpr const char* fullScenarioPropertyVal = "All"; // the id that counts while none is stored

    // The first with this id, or none.
    static engine::Ref<AppScenario> Find(const std::vector<engine::Ref<AppScenario>>& scenarios,
                                         std::string_view id);

    std::string id;
    std::string displayName;
    std::string defaultVehicle;
    std::vector<std::string> availableVehicles;
    std::vector<std::string> availableLevels; // empty: all missions

    const std::string& ID() const { return id; }
    std::string DefaultVehicle() const; // else its first vehicle, else the game's default
    bool IsVehicleAvailable(std::string_view vehicleId) const;
    bool IsGarageAvailable(std::string_view garageId) const;

    // From the catalogues as they are now, in the order of the lists above. An unknown vehicle or mission is
    // none.
    std::vector<engine::Ref<VehicleInfo>> GetAvailableVehicles() const;
    std::vector<engine::Ref<LotmarkMission>> GetAvailableMissions() const;
    std::vector<engine::Ref<Garage::GarageInfo>> GetAvailableGarages() const;
    // From all that is configured, whichever scenario is applied.
    std::vector<std::string> GetAvailableGaragesStrings() const;
};

} // namespace Lotmark
