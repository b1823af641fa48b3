/*
 * Smooths a value of the player's car and draws it as a number, a needle or both. Tracking starts
 * with the next level or by a direct call, and from then on each host update moves the shown value
 * and redraws only what has visibly changed.
 */
#include "game/screens/hud/DashboardPanel.h"

#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
#include "game/screens/hud/DashboardWindow.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/Car.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DashboardPanel) {
    c.Base<Component>().FIELD(rectGroup).FIELD(valueLabel).FIELD(pivot).FIELD(minAngle).FIELD(maxAngle);
    c.FIELD(smoothTime).FIELD(NavigationRect);
}

namespace {

constexpr float smallestChange = 0.1f; // of the value
constexpr float smallestTurn = 0.25f;  // degrees: less than a pixel at the needle's tip

} // namespace

void DashboardPanel::TrackFromNextLevel() {
    waiting = GameplayEvents::LevelLoaded.Add({this, &DashboardPanel::StartTracking});
}

void DashboardPanel::StartTracking() {
    // Needed for both ways in: the panel must not start again with every level, nor after a direct
    // call.
    waiting.End();
    PositionAndShow();
    tracking = Core::TarselHost()->Update.Add({this, &DashboardPanel::UpdateCurrentValue});
}

void DashboardPanel::PositionAndShow() {
    rectGroup.Place(NavigationRect ? *NavigationRect : *Get<RectTransform>());
    auto window = Core::UI()->GetWindow(DashboardWindow::dashBoardWindowKey);
    if (window && window->IsHidden()) window->Show();
}

Handle<Car> DashboardPanel::DrivenCar() {
    return PlayersCar::Vehicle() ? As<Car>(PlayersCar::Vehicle()->mainPoweredVehicle) : nullptr;
}

void DashboardPanel::UpdateCurrentValue() {
    if (smoothTime <= 0)
        currentValue = Value();
    else if (FrameTime() > 0)
        currentValue = SmoothDamp(currentValue, Value(), smoothValue, smoothTime, FrameTime());
    // Compared with the value last drawn, not with the last frame's, so slow changes add up: at
    // 0.04 a frame, the third frame draws.
    if (lastValue && std::abs(currentValue - *lastValue) < smallestChange) return;
    lastValue = currentValue;
    if (valueLabel) DrawNumber();
    if (pivot) DrawNeedle();
}

void DashboardPanel::DrawNumber() {
    std::string text = TextOf(int(std::lround(currentValue)));
    if (std::exchange(shownText, text) != text) valueLabel->SetTextDirectly(text);
}

void DashboardPanel::DrawNeedle() {
    if (float scale = ValueAtMaxAngle(); scale > 0) fullScale = scale;
    // From 90 to -90 degrees with a full scale of 200, a value of 50 gives 45 degrees. Values
    // beyond the scale stop at its end.
    float angle = fullScale > 0 ? Lerp(minAngle, maxAngle, Clamp01(currentValue / fullScale)) : minAngle;
    if (shownAngle && std::abs(angle - *shownAngle) < smallestTurn) return;
    shownAngle = angle;
    pivot->SetLocalAngles({0, 0, angle});
}

} // namespace Lotmark
