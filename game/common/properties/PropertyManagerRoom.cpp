/*
 * Carries properties between the local store and the networked room. When the local player
 * connects, the stored values of multiplayer properties are written to that player, where
 * LoadMultiPlayerProperty can read them by key and type. On leaving, those that may change during
 * play are read back and saved. localPlayer links the two ends: it is set on connecting and
 * emptied on leaving.
 */
#include "game/common/properties/PropertyManager.h"

#include "framework/networking/IPlayer.h"
#include "framework/networking/Networking.h"

namespace Lotmark {

namespace Networking = Nembrio::Networking;

namespace {

// None unless the player shows a value of this type.
std::optional<PropertyValue> ShownBy(const Networking::IPlayer& player, std::string_view key,
                                     PropertyType type) {
    Networking::Value shown = player.GetPlayerProperty(key);
    auto take = [&]<class T>(const T&) -> std::optional<PropertyValue> {
        if (const T* held = shown.As<T>()) return *held;
        return std::nullopt;
    };
    // The zero value only selects T and its content is ignored: for INT it is the int 0, so take
    // looks for an int. A value shown under another type gives nothing, as a missing one does.
    return std::visit(take, ZeroOf(type));
}

} // namespace

PropertyValue PropertyManager::LoadMultiPlayerProperty(const Player& player, std::string_view key) {
    // Without a player the value comes from the local store instead of the room.
    if (!player) return Load(key);
    PropertyType type = GetPropertyType(key);
    return type == PropertyType::NONE ? ZeroOf(type) : LoadFromRoom(*player, key, type);
}

PropertyValue PropertyManager::LoadFromRoom(const Networking::IPlayer& player, std::string_view key,
                                            PropertyType type) {
    return ShownBy(player, GetDirectKey(key), type).value_or(ZeroOf(type));
}

void PropertyManager::ShowToRoom(const std::string& key, const PropertyValue& value) {
    Player me = Networking::myPlayer();
    if (me) std::visit([&](const auto& held) { me->SetPlayerProperty(key, held); }, value);
}

void PropertyManager::UpdateMultiPlayerProperties() {
    for (const auto& [id, definition] : Current().properties) {
        if (definition->isMultiplayer && definition->dataType != PropertyType::NONE)
            ShowToRoom(id, LoadStored(id, definition.Get(), PropertyType::NONE));
    }
}

void PropertyManager::SaveMultiplayerPropertiesToLocal(Player player) {
    if (!player) player = Networking::myPlayer();
    if (!player) return;
    for (const auto& [id, definition] : Current().properties) {
        if (!definition->isMultiplayer || !definition->canChangeDuringMultiplayer) continue;
        // A property that the player does not show with the right type is skipped, so its saved
        // value stays as it was.
        if (auto shown = ShownBy(*player, id, definition->dataType)) Save(id, *shown);
    }
}

void PropertyManager::HandlePlayerConnected(const Player& player) {
    // Arrivals of other players must not replace localPlayer or publish the properties again.
    if (player != Networking::myPlayer()) return;
    localPlayer = player;
    UpdateMultiPlayerProperties();
}

void PropertyManager::HandlePlayerDisconnected(const Player& player) {
    if (player == localPlayer) HandleLeftRoom();
}

void PropertyManager::HandleLeftRoom() {
    // localPlayer is emptied before the save, so a disconnection followed by leaving the room
    // saves once: the second call finds null.
    if (localPlayer) SaveMultiplayerPropertiesToLocal(std::exchange(localPlayer, nullptr));
}

} // namespace Lotmark
