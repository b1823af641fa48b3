/*
 * Answers questions about a player from the live room while he is in it, and from a kept copy of
 * his properties afterwards. HisRoom makes that choice, and the property and master methods build
 * on it. AddWaitTime separately averages message times to work out a change of the clock.
 */
#include "framework/networking/connection/Player.h"

#include "framework/core/logging/Log.h"
#include "framework/networking/connection/VeltranConnection.h"

#include <numeric>

namespace Nembrio::Networking::VeltranCore {

using namespace engine;

DESCRIBE(Player) {
    c.Base<IPlayer>();
}

void Player::Initialize(VeltranConnection& connection, int actorID) {
    myConnection = &connection;
    id = actorID;
    // Needs the connection and the id set above, since Properties looks the player up through
    // them.
    lastProperties = Properties();
}

void Player::NoteProperty(const std::string& key, const Value& value) {
    if (value.IsNone()) {
        lastProperties.erase(key);
    } else {
        lastProperties[key] = value;
    }
}

const online::Room* Player::HisRoom() const {
    const online::Room* room = myConnection && !hasLeft ? myConnection->Client().Current() : nullptr;
    return room && room->Player(id) ? room : nullptr;
}

float Player::ping() const {
    return float(GetPlayerProperty(PingKey).Or(0));
}

bool Player::isMasterClient() const {
    const online::Room* room = HisRoom();
    return room && room->master == id;
}

Handle<IConnection> Player::connection() const {
    return myConnection;
}

const online::Properties& Player::Properties() const {
    const online::Room* room = HisRoom();
    // The reference leads into the room or into this object, so callers should copy what must
    // outlast a change of either.
    return room ? room->Player(id)->properties : lastProperties;
}

Value Player::GetPlayerProperty(std::string_view key) const {
    const online::Properties& all = Properties();
    auto found = all.find(key);
    return found == all.end() ? Value() : found->second;
}

bool Player::SetPlayerProperty(std::string_view key, Value value) {
    // False without a room; true says only that the change was handed to the client.
    if (!HisRoom()) return false;
    myConnection->Client().SetProperty(id, std::string(key), std::move(value));
    return true;
}

void Player::AddWaitTime(float fromHim, float averageToHim) {
    waits.fromTT.push_back(fromHim);
    // Keeps the last ten waits, so an eleventh drops the oldest.
    if (waits.fromTT.size() > AverageCount) waits.fromTT.pop_front();
    waits.averageFromTT = std::accumulate(waits.fromTT.begin(), waits.fromTT.end(), 0.0f) / AverageCount;
    waits.averageToTT = averageToHim;
    float difference = waits.averageFromTT - waits.averageToTT;
    // Compares sizes without their signs: going from 0.02 to -0.03 sets a new modifier, going from
    // -0.03 to 0.01 leaves the old one.
    if (std::abs(difference) > std::abs(waits.previousDifference)) {
        Log::Info("Calculate new difference time");
        waits.perfectTimeModifier = myConnection->gameTime().timeModifier() + waits.previousDifference / 2;
    }
    waits.previousDifference = difference;
}

} // namespace Nembrio::Networking::VeltranCore
