#pragma once

#include "engine/reflect/Describe.h"

namespace Lotmark {

class VehicleInfo;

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

    // From the catalogue as it is now, in the order of the list above. An unknown vehicle is none.
    std::vector<engine::Ref<VehicleInfo>> GetAvailableVehicles() const;
};

} // namespace Lotmark
