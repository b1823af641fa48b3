/*
 * Keeps what is needed to return to a room in four preference entries, so that it survives the end
 * of the program. Store writes and flushes them, Load reads them back, and Delete removes them.
 */
#include "framework/networking/connection/ReconnectData.h"

#include "engine/device/Preferences.h"

namespace Nembrio::Networking::VeltranCore {

using namespace engine;

namespace {

constexpr std::string_view RoomNameKey = "QuenrodReconnectingRoomName";
constexpr std::string_view AppIdKey = "QuenrodReconnectingAppID";
constexpr std::string_view AppNameKey = "QuenrodReconnectingAppUniqeName";
constexpr std::string_view RegionKey = "QuenrodReconnectingForcedRegion";

} // namespace

std::optional<ReconnectData> ReconnectData::Load() {
    // The room's name stands for the whole record: without it the other three entries are not
    // looked at.
    if (!preferences.Has(RoomNameKey)) return std::nullopt;
    return ReconnectData{preferences.GetText(RoomNameKey), preferences.GetText(AppIdKey),
                         preferences.GetText(AppNameKey),
                         RegionCode(preferences.GetInt(RegionKey, int(RegionCode::none)))};
}

void ReconnectData::Store() const {
    preferences.SetText(RoomNameKey, roomName);
    preferences.SetText(AppIdKey, appID);
    preferences.SetText(AppNameKey, appUniqueName);
    // Stored as a number, so renumbering RegionCode would change the meaning of records already
    // saved.
    preferences.SetInt(RegionKey, int(forcedRegion));
    (void)preferences.Flush(); // it is needed after a crash
}

void ReconnectData::Delete() {
    for (std::string_view key : {RoomNameKey, AppIdKey, AppNameKey, RegionKey}) preferences.Delete(key);
}

} // namespace Nembrio::Networking::VeltranCore
