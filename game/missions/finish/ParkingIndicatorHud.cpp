/*
 * Follows two shared parking properties: the verdict picks the bar's colour and the required
 * precision places the tick.
 */
#include "game/missions/finish/ParkingIndicatorHud.h"

#include "engine/ui/Image.h"
#include "engine/ui/ReadingDirection.h"
#include "game/missions/finish/ParkingProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ParkingIndicatorHud) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(fill).FIELD(tick).FIELD(belowColor).FIELD(enoughColor);
}

void ParkingIndicatorHud::Initialize() {
    HudWindow::Initialize();
    ParkingProperties::IsPreciseEnough()->ValueChanged.Add(this, &ParkingIndicatorHud::ShowVerdict);
    ParkingProperties::RequiredPrecision()->ValueChanged.Add(this, [this](float) { ShowRequired(); });
    // The subscription tells only of changes, so the present value is shown by hand.
    ShowVerdict(ParkingProperties::IsPreciseEnough()->Value());
}

void ParkingIndicatorHud::OnWillShow() {
    HudWindow::OnWillShow();
    // The reading direction may have changed while the window was hidden, and nothing here listens
    // for that.
    ShowRequired();
}

void ParkingIndicatorHud::ShowVerdict(bool isEnough) {
    fill->SetColor(isEnough ? enoughColor : belowColor);
}

void ParkingIndicatorHud::ShowRequired() {
    const float precision = ParkingProperties::RequiredPrecision()->Value();
    // A precision of 0.7 puts the tick at 0.7, or at 0.3 when reading from the right.
    const float place = ReadingDirection::IsFromRight() ? 1 - precision : precision; // as the bar fills
    tick->SetAnchors({place, 0.5f}, {place, 0.5f});
}

} // namespace Lotmark
