#include "game/common/util/MultiplayerUtils.h"

#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "game/missions/model/LotmarkMission.h"

namespace Lotmark::Multiplayer {

void MultiplayerUtils::ChangeReconnectText(const std::string& text, bool isLocalized) {
    reconnectText = isLocalized ? Core::Localization()->GetString(text) : text;
}

std::string MultiplayerUtils::MissionStartTimeProperty(const LotmarkMission& mission) {
    return mission.Identifier() + "_StartTime";
}

} // namespace Lotmark::Multiplayer
