/*
 * Holds the one reconnect text that the whole program shares, and builds the room's keys for
 * missions.
 */
#include "game/common/util/MultiplayerUtils.h"

#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"

namespace Lotmark::Multiplayer {

void MultiplayerUtils::ChangeReconnectText(const std::string& text, bool isLocalized) {
    // Translated once, here, so a later change of language does not alter the stored text.
    reconnectText = isLocalized ? Core::Localization()->GetString(text) : text;
}

std::string MultiplayerUtils::MissionStartTimeProperty(const std::string& missionId) {
    // Mission "m7" gives "m7_StartTime".
    return missionId + "_StartTime";
}

} // namespace Lotmark::Multiplayer
