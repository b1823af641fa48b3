/*
 * Shows a limit kept in km/h as a number in the player's unit, and writes it again when the limit
 * or the unit changes.
 */
#include "game/world/roads/SpeedSign.h"

#include "engine/ui/WorldText.h"
#include "framework/core/Core.h"
#include "game/world/roads/SpeedUnitSettings.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(SpeedSign) {
    c.Base<Component, ISpeedSign>().FIELD(text).FIELD(speed);
}

void SpeedSign::SetSpeedText(int kmh) {
    speed = kmh;
    UpdateText();
}

void SpeedSign::OnCreated() {
    if (Core::IsInitialized())
        SpeedUnitSettings::IsMphUnit()->ValueChanged.Add(this, [this](const bool&) { UpdateText(); });
    UpdateText();
}

void SpeedSign::UpdateText() {
    if (!text) return;
    text->SetText(
        std::to_string(Core::IsInitialized() ? SpeedUnitSettings::LimitInPlayersUnit(speed) : speed));
}

} // namespace TrafficSystem
