#pragma once

#include "game/missions/requirements/VehicleRequirements.h"

namespace Lotmark {

// A player's place in a joint mission.
enum class Slot { first, second, third, fourth };

// Which vehicles the players of a joint mission must bring, slot by slot.
class MultiVehiclesRequirement : public Nembrio::Missions::Requirement<Nembrio::Missions::RequirementData>,
                                 public IVehicleRequirement {
    DESCRIBED(MultiVehiclesRequirement)

public:
    struct AllowedVehiclesSlot {
        std::string name = "new group";
        int requiredAmount = 0; // of its slots that must be taken with an allowed vehicle
        std::vector<Slot> slots;
        std::vector<std::string> allowedVehicles;
    };

    std::string missionID;
    std::vector<AllowedVehiclesSlot> allowedVehiclesSlots;

    std::vector<std::string> GetSlotVehicles(int slotIndex) const;
    bool IsSlotMet(int slotIndex) const; // the player owns one of those
    int FirstFreeSlot() const;           // -1 when all are taken

    bool IsMet() const override;
    std::vector<std::string> GetAllowedVehiclesID() const override; // of the player's own slot
};

} // namespace Lotmark
