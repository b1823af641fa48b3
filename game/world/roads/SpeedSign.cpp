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
    bool isMph = Core::IsInitialized() && SpeedUnitSettings::IsMphUnit()->Value();
    int nearestFive = 5 * int(std::lround(float(speed) * SpeedUnitSettings::kmhToMph / 5));
    text->SetText(std::to_string(isMph ? SpeedUnitSettings::LimitInMph(speed).value_or(nearestFive) : speed));
}

} // namespace TrafficSystem
