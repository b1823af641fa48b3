#include "game/screens/hud/Instruments.h"

#include "framework/ui/localization/Label.h"
#include "game/vehicles/entities/Car.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/world/roads/SpeedUnitSettings.h"

namespace Lotmark {

using namespace engine;
using TrafficSystem::SpeedUnitSettings;

DESCRIBE(Speedometer) {
    c.Base<DashboardPanel>().FIELD(unitDescription);
}

DESCRIBE(Tachometer) {
    c.Base<DashboardPanel>();
}

DESCRIBE(GearLabel) {
    c.Base<DashboardPanel>();
}

float Speedometer::Value() {
    constexpr float kmPerMile = 1.6f;
    Handle<Car> car = PlayersCar();
    float kmh = car ? car->Velocity() * SpeedUnitSettings::unitToKm : 0;
    return isMph && isMph->Value() ? kmh / kmPerMile : kmh;
}

float Speedometer::ValueAtMaxAngle() {
    Handle<Car> car = PlayersCar();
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
    if (unitDescription && std::exchange(showsMph, isMph->Value()) != isMph->Value())
        unitDescription->SetText(isMph->Value() ? "speed.mph" : "speed.kmh");
}

float Tachometer::Value() {
    Handle<Car> car = PlayersCar();
    return car ? car->Drivetrain()->rpm : 0;
}

float GearLabel::Value() {
    Handle<Car> car = PlayersCar();
    return car ? float(car->Drivetrain()->gear - car->Drivetrain()->neutral) : 0;
}

float GearLabel::ValueAtMaxAngle() {
    Handle<Car> car = PlayersCar();
    return car ? float(std::ssize(car->Drivetrain()->gearRatios) - 1 - car->Drivetrain()->neutral) : 0;
}

std::string GearLabel::TextOf(int number) {
    if (number == 0) return "N";
    return number < 0 ? "R" : std::to_string(number);
}

} // namespace Lotmark
