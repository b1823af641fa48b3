/*
 * Adds up the distance driven in one stored property and writes it to labels in kilometres. Total
 * and Show are static, so that menus can use them without a car.
 */
#include "game/firstdrive/Odometer.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/localization/ILanguage.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark::FirstDrive {

using namespace engine;

DESCRIBE(Odometer) {
    c.Base<Component>();
}

namespace {

constexpr float Standing = 0.1f; // metres per second; a car that settles on its springs goes nowhere

} // namespace

Ref<Nembrio::SmartProperty<double>> Odometer::Total() {
    return Core::Data()->GetProperty<double>("distanceDriven");
}

void Odometer::Show(Nembrio::UI::Label& label) {
    Culture culture = Core::Localization()->ActiveLanguage()->CultureInfo();
    // Metres become kilometres with one decimal, in the number format of the active language:
    // 12345 gives 12.3.
    label.SetText("firstDrive.driven", Format(culture, "{0:F1}", Total()->Value() / 1000));
}

void Odometer::OnCreated() {
    body = Get<RigidBody>();
    total = Total();
}

void Odometer::OnPhysicsStep() {
    // The projection leaves out sliding sideways and falling; the absolute value makes reversing
    // count too.
    float speed = std::abs(Dot(body->Velocity(), Transform().Forward()));
    if (speed > Standing) total->SetValue(total->Value() + speed * FrameTime());
}

} // namespace Lotmark::FirstDrive
