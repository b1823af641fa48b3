#include "game/missions/finish/ParkingIndicatorHud.h"

#include "engine/ui/Image.h"
#include "game/missions/finish/ParkingProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ParkingIndicatorHud) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(fill).FIELD(tick).FIELD(belowColor).FIELD(enoughColor);
}

void ParkingIndicatorHud::Initialize() {
    HudWindow::Initialize();
    ParkingProperties::IsPreciseEnough()->ValueChanged.Add(this, &ParkingIndicatorHud::ShowVerdict);
    ParkingProperties::RequiredPrecision()->ValueChanged.Add(this, &ParkingIndicatorHud::ShowRequired);
    ShowVerdict(ParkingProperties::IsPreciseEnough()->Value());
    ShowRequired(ParkingProperties::RequiredPrecision()->Value());
}

void ParkingIndicatorHud::ShowVerdict(bool isEnough) {
    fill->SetColor(isEnough ? enoughColor : belowColor);
}

void ParkingIndicatorHud::ShowRequired(float precision) {
    tick->SetAnchors({precision, 0.5f}, {precision, 0.5f});
}

} // namespace Lotmark
