/*
 * Converts between a table of four slots and the room property that stores it, and changes who
 * sits where. Of and Read give a copy, and Seat, Move and Free alter only the table they are
 * called on. Nothing reaches the room until Write.
 */
#include "game/multiplayer/missions/SlotTable.h"

#include "engine/online/RoomClient.h"
#include "framework/networking/Networking.h"

#include <algorithm>

namespace Lotmark {

namespace Networking = Nembrio::Networking;
using Networking::Value;

std::optional<SlotTable> SlotTable::Of(const Value& value) {
    SlotTable table;
    const Value::Ints* numbers = value.As<Value::Ints>();
    if (!numbers || numbers->size() != table.actors.size()) return std::nullopt;
    std::ranges::copy(*numbers, table.actors.begin());
    return table;
}

std::optional<SlotTable> SlotTable::Read(const std::string& missionId) {
    return Of(Networking::GetRoomProperty(std::string(keyPrefix) + missionId));
}

Value SlotTable::ToValue() const {
    return Value::Ints(actors.begin(), actors.end());
}

std::vector<std::string> SlotTable::MissionsOfRoom() {
    std::vector<std::string> missions;
    const engine::online::Room* room = Networking::Client() ? Networking::Client()->Current() : nullptr;
    if (!room) return missions;
    for (const auto& [key, value] : *room->PropertiesOf(0)) {
        // The prefix is cut off again, so "_mrp_race" yields "race", which Read accepts as it is.
        if (key.starts_with(keyPrefix)) missions.push_back(key.substr(keyPrefix.size()));
    }
    return missions;
}

void SlotTable::Write(const std::string& missionId) const {
    Networking::SetRoomProperty(std::string(keyPrefix) + missionId,
                                *this == SlotTable() ? Value() : ToValue());
}

bool SlotTable::Holds(int actorID) const {
    // Without the first test the mark of a free slot would count as a seated actor, and Move would
    // accept it.
    return actorID != nobody && std::ranges::count(actors, actorID) > 0;
}

bool SlotTable::Seat(int actorID) {
    // A repeated request succeeds without taking a second slot.
    if (Holds(actorID)) return true;
    auto free = std::ranges::find(actors, nobody);
    if (free == actors.end()) return false;
    *free = actorID;
    return true;
}

bool SlotTable::Move(int actorID, int slot) {
    // All is checked before the old slot is freed, so a refused move costs nobody his seat. From
    // {5, -1, 7, -1}, moving 5 to slot 3 gives {-1, -1, 7, 5}; moving him to 2, or to his own 0,
    // is refused as taken.
    if (!Holds(actorID) || slot < 0 || slot >= std::ssize(actors) || actors[slot] != nobody) return false;
    Free(actorID);
    actors[slot] = actorID;
    return true;
}

void SlotTable::Free(int actorID) {
    std::ranges::replace(actors, actorID, nobody);
}

} // namespace Lotmark
