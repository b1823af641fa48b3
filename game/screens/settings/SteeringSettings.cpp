/*
 * Connects the steering controls to the SteeringModule and shows what it holds. OnCreated adds the
 * types and handlers, OnEnabled refreshes the controls at each appearance, and both do nothing
 * without a module. The sensitivity slider runs backwards, so ChangeSteeringSensitivity and
 * ShowSensitivity must stay exact opposites of each other.
 */
#include "game/screens/settings/SteeringSettings.h"

#include "framework/ui/controls/Slider.h"
#include "framework/ui/controls/Toggle.h"
#include "framework/ui/localization/Label.h"
#include "game/controls/SteeringModule.h"
#include "game/screens/settings/Choices.h"

namespace Lotmark {

using namespace engine;
using Steering::SteeringModule;

DESCRIBE(SteeringSettings) {
    c.Base<Component>();
    c.FIELD(types).FIELD(otherHand).FIELD(mirrored).FIELD(sensitivitySlider).FIELD(tiltOnly);
}

void SteeringSettings::ChangeSteeringSensitivity(float value) {
    // The limits are given highest first, so 0 means the highest sensitivity and 1 the lowest.
    // With limits of 2 and 10, a slider at 0.25 gives 10 - 8 * 0.25 = 8, and ShowSensitivity turns
    // 8 back into 0.25.
    SteeringModule::Instance()->SteeringSensitivity->SetValue(Lerp(
        SteeringModule::Current().maxSteerSensitivity, SteeringModule::Current().minSteerSensitivity, value));
}

void SteeringSettings::OnCreated() {
    if (!SteeringModule::Instance()) return;
    for (const auto& type : SteeringModule::Instance()->OfferedSteeringTypes())
        types->Add(type->id).SetText(type->localeKey);
    types->Chosen.Add(this, [this](const std::string& id) {
        SteeringModule::Instance()->ChooseSteeringType(id);
        // Whether the tilt controls are shown depends on the type, so they are refreshed after the
        // module has taken the new one.
        ShowSensitivity();
    });
    otherHand->ValueChanged.Add(this,
                                [](bool on) { SteeringModule::Instance()->SteeringHand->SetValue(on); });
    mirrored->ValueChanged.Add(this,
                               [](bool on) { SteeringModule::Instance()->ScreenInverted->SetValue(on); });
    sensitivitySlider->ValueChanged.Add(this, &SteeringSettings::ChangeSteeringSensitivity);
}

void SteeringSettings::OnEnabled() {
    if (!SteeringModule::Instance()) return;
    types->Mark(SteeringModule::Instance()->ShownSteeringType());
    otherHand->SetIsOn(SteeringModule::Instance()->SteeringHand->Value());
    mirrored->SetIsOn(SteeringModule::Instance()->ScreenInverted->Value());
    ShowSensitivity();
}

void SteeringSettings::ShowSensitivity() {
    // Needs the module: OnEnabled checks for it first, and the handler that calls this is
    // connected only if it was there.
    const SteeringModule& steering = *SteeringModule::Instance();
    tiltOnly->SetActive(steering.ShownSteeringType() == SteeringModule::Current().config->tiltSteeringType);
    float value =
        InverseLerp(SteeringModule::Current().maxSteerSensitivity,
                    SteeringModule::Current().minSteerSensitivity, steering.SteeringSensitivity->Value());
    sensitivitySlider->Set(value, false);
}

} // namespace Lotmark
