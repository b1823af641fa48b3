/*
 * Checks the vehicles that players bring to a joint mission. Each group names some slots, the
 * vehicles allowed there and how many of those slots must be filled with one. The mission
 * manager's player list is indexed by slot, an empty entry being a free place. IsMet judges the
 * vehicles of the players in that list, while IsSlotMet asks the garage which cars are available.
 */
#include "game/missions/requirements/MultiVehiclesRequirement.h"

#include "framework/networking/Networking.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/player/profile/PlayerProperties.h"

namespace Lotmark {

using namespace engine;

using namespace Garage;

DESCRIBE(Slot) {
    c.VALUE(first).VALUE(second).VALUE(third).VALUE(fourth);
}
DESCRIBE(MultiVehiclesRequirement::AllowedVehiclesSlot) {
    c.FIELD(name).FIELD(requiredAmount).FIELD(slots).FIELD(allowedVehicles);
}
DESCRIBE(MultiVehiclesRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>().FIELD(missionID).FIELD(allowedVehiclesSlots);
}

// A slot listed in several groups gets the vehicles of all of them, repeats included; one in no
// group gets none, so IsSlotMet is false for it.
std::vector<std::string> MultiVehiclesRequirement::GetSlotVehicles(int slotIndex) const {
    std::vector<std::string> ids;
    for (const AllowedVehiclesSlot& group : allowedVehiclesSlots) {
        if (std::ranges::count(group.slots, Slot(slotIndex)) > 0)
            std::ranges::copy(group.allowedVehicles, std::back_inserter(ids));
    }
    return ids;
}

bool MultiVehiclesRequirement::IsSlotMet(int slotIndex) const {
    return std::ranges::any_of(GetSlotVehicles(slotIndex), GarageUtils::IsCarAvailable);
}

int MultiVehiclesRequirement::FirstFreeSlot() const {
    const auto& players = MultiplayerMissionManager::GetPlayersForMission(missionID);
    auto free = std::ranges::find_if(players, [](const auto& player) { return !player; });
    // An empty list gives slot 0; a filled one without gaps gives -1.
    return players.empty() ? 0 : free == players.end() ? -1 : int(free - players.begin());
}

bool MultiVehiclesRequirement::IsMet() const {
    const auto& players = MultiplayerMissionManager::GetPlayersForMission(missionID);
    return std::ranges::all_of(allowedVehiclesSlots, [&](const AllowedVehiclesSlot& group) {
        auto fits = [&](Slot slot) {
            auto place = std::size_t(slot);
            // The list may be shorter than the slots a group names, so the bounds check must come
            // before the access.
            return place < players.size() && players[place] &&
                   std::ranges::count(group.allowedVehicles,
                                      PlayerProperties::GetPlayerMissionVehicleType(players[place])) > 0;
        };
        // A group with requiredAmount 0 is met even with nobody in it.
        return std::ranges::count_if(group.slots, fits) >= group.requiredAmount;
    });
}

std::vector<std::string> MultiVehiclesRequirement::GetAllowedVehiclesID() const {
    return GetSlotVehicles(MultiplayerMissionManager::SlotOf(Nembrio::Networking::myPlayer(), missionID));
}

} // namespace Lotmark
