/*
 * Answers questions about a room's players, properties and views, and applies changes to them.
 * Actor 0 has two meanings here: as a holder of properties it is the room itself, as the owner of
 * a view it stands for whoever is master at the moment. Questions about strangers or unknown views
 * yield null, none or 0.
 */
#include "engine/online/Room.h"

#include <algorithm>

namespace engine::online {

const RoomPlayer* Room::Player(Actor actor) const {
    auto found = players.find(actor);
    return found == players.end() ? nullptr : &found->second;
}

int Room::ActivePlayers() const {
    return int(std::ranges::count_if(players, [](const auto& player) { return player.second.active; }));
}

const Properties* Room::PropertiesOf(Actor actor) const {
    if (actor == 0) return &properties;
    const RoomPlayer* player = Player(actor);
    return player ? &player->properties : nullptr;
}

const Value& Room::Property(Actor actor, std::string_view key) const {
    // Static because the result is a reference, which must outlive the call.
    static const Value none;
    const Properties* all = PropertiesOf(actor);
    if (!all) return none;
    auto found = all->find(key);
    return found == all->end() ? none : found->second;
}

Actor Room::ControllerOf(ViewId view) const {
    auto found = owners.find(view);
    if (found == owners.end()) return 0;
    return found->second == 0 ? master : found->second;
}

RoomOptions Room::OptionsOfHeir() const {
    RoomOptions heir = options;
    heir.visible = visible;
    // Only the filter properties are taken over from the room as it is now; a key without a value
    // leaves the options as they were.
    for (const std::string& key : heir.filterKeys)
        if (const Value& value = Property(0, key); !value.IsNone()) heir.properties[key] = value;
    return heir;
}

void Room::SetProperty(Actor actor, std::string_view key, Value value) {
    if (!PropertiesOf(actor)) return;
    // The check above makes sure that the player exists; otherwise the index operator would add
    // him.
    Properties& all = actor == 0 ? properties : players[actor].properties;
    if (value.IsNone())
        all.erase(std::string(key));
    else
        all.insert_or_assign(std::string(key), std::move(value));
}

void Room::RemovePlayer(Actor actor) {
    players.erase(actor);
    // When actor 2 goes, view 2005 is erased, as 2005 / 1000 = 2. Scene view 7 or another player's
    // view 3001, if he owned them, stay and fall to owner 0.
    std::erase_if(owners, [actor](const auto& view) { return CreatorOf(view.first) == actor; });
    for (auto& [view, owner] : owners)
        if (owner == actor) owner = 0;
}

} // namespace engine::online
