/*
 * Feeds the dashboard's instruments: each supplies a value and the one at the end of its scale,
 * and some extend the base panel's update to change a colour, a text or a sign as well. Without a
 * driven car the speed, engine and gear readings fall to 0. The speedometer takes its limit from
 * the speed limit sign, so both judge in the same unit.
 */
#include "game/screens/hud/Instruments.h"

#include "framework/ui/localization/Label.h"
#include "game/missions/scoring/DrivingRules.h"
#include "game/vehicles/entities/Car.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/world/roads/SpeedUnitSettings.h"

namespace Lotmark {

using namespace engine;
using TrafficSystem::SpeedUnitSettings;

DESCRIBE(Speedometer) {
    c.Base<DashboardPanel>().FIELD(unitDescription).FIELD(tooFast);
}

DESCRIBE(SpeedLimitSign) {
    c.Base<DashboardPanel>().FIELD(sign);
}

DESCRIBE(Tachometer) {
    c.Base<DashboardPanel>();
}

DESCRIBE(GearLabel) {
    c.Base<DashboardPanel>();
}

float Speedometer::Value() {
    constexpr float kmPerMile = 1.6f;
    Handle<Car> car = DrivenCar();
    float kmh = car ? car->Velocity() * SpeedUnitSettings::unitToKm : 0;
    // 80 km/h reads as 80 / 1.6 = 50 mph. Before StartTracking() has set isMph, the reading is in
    // km/h.
    return isMph && isMph->Value() ? kmh / kmPerMile : kmh;
}

float Speedometer::ValueAtMaxAngle() {
    Handle<Car> car = DrivenCar();
    if (!car) return 0;
    if (!maxSpeed) maxSpeed = car->Drivetrain()->CalculateMaxSpeed();
    return *maxSpeed;
}

void Speedometer::StartTracking() {
    isMph = SpeedUnitSettings::IsMphUnit();
    maxSpeed.reset();
    DashboardPanel::StartTracking();
}

void Speedometer::UpdateCurrentValue() {
    DashboardPanel::UpdateCurrentValue();
    // showsMph starts empty, which differs from either unit, so the first update sets the text
    // too. StartTracking() has to come first, as it sets isMph.
    if (unitDescription && std::exchange(showsMph, isMph->Value()) != isMph->Value())
        unitDescription->SetText(isMph->Value() ? "speed.mph" : "speed.kmh");
    Warn();
}

void Speedometer::Warn() {
    constexpr float tolerance = 1; // so that who keeps to the limit sees no flicker
    // The label's own colour has to be taken before the first change to it, or there would be none
    // to return to.
    if (!calm) calm = valueLabel->Color();
    const std::optional<int> limit = SpeedLimitSign::Limit();
    // With a limit of 50, a shown 51 stays calm and 52 turns to tooFast.
    valueLabel->SetColor(limit && Shown() > float(*limit) + tolerance ? tooFast : *calm);
}

std::optional<int> SpeedLimitSign::Limit() {
    std::optional<int> kmh = SpeedPoints::Instance().Enabled() ? SpeedPoints::LimitOfLane() : std::nullopt;
    return kmh ? std::optional(SpeedUnitSettings::LimitInPlayersUnit(*kmh)) : std::nullopt;
}

void SpeedLimitSign::UpdateCurrentValue() {
    sign->SetActive(Limit().has_value());
    DashboardPanel::UpdateCurrentValue();
}

float Tachometer::Value() {
    Handle<Car> car = DrivenCar();
    return car ? car->Drivetrain()->rpm : 0;
}

float GearLabel::Value() {
    constexpr float standing = 0.3f; // m/s
    Handle<Car> car = DrivenCar();
    if (!car) return 0;
    Handle<Kordyn::Drivetrain> drivetrain = car->Drivetrain();
    // With neutral at index 1, index 0 gives -1 for reverse, 1 gives 0 and 3 gives 2.
    int gear = drivetrain->gear - drivetrain->neutral;
    // An automatic that was stopped by a wall is still in a high gear, but pulls away in first.
    bool willShiftDown = drivetrain->automatic && car->Velocity() < standing;
    // The smaller of the two leaves neutral and reverse alone: 4 becomes 1, while 0 and -1 stay.
    return float(willShiftDown ? std::min(gear, 1) : gear);
}

float GearLabel::ValueAtMaxAngle() {
    Handle<Car> car = DrivenCar();
    // Six ratios with neutral at index 1 give 6 - 1 - 1 = 4 as the highest gear.
    return car ? float(std::ssize(car->Drivetrain()->gearRatios) - 1 - car->Drivetrain()->neutral) : 0;
}

std::string GearLabel::TextOf(int number) {
    if (number == 0) return "N";
    return number < 0 ? "R" : std::to_string(number);
}

} // namespace Lotmark
