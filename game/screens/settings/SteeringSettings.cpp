#include "game/screens/settings/SteeringSettings.h"

#include "framework/ui/controls/Slider.h"
#include "framework/ui/controls/Toggle.h"
#include "framework/ui/localization/Label.h"
#include "game/screens/settings/Choices.h"
#include "game/vehicles/controls/SteeringModule.h"

namespace Lotmark {

using namespace engine;
using Steering::SteeringModule;

DESCRIBE(SteeringSettings) {
    c.Base<Component>()
        .FIELD(types)
        .FIELD(otherHand)
        .FIELD(mirrored)
        .FIELD(sensitivitySlider)
        .FIELD(tiltOnly);
}

void SteeringSettings::ChangeSteeringSensitivity(float value) {
    SteeringModule::Module->SteeringSensitivity->SetValue(
        Lerp(SteeringModule::maxSteerSensitivity, SteeringModule::minSteerSensitivity, value));
}

void SteeringSettings::OnCreated() {
    if (!SteeringModule::Module) return;
    for (const auto& type : SteeringModule::Module->OfferedSteeringTypes())
        types->Add(type->id).SetText(type->localeKey);
    types->Chosen.Add(this, [this](const std::string& id) {
        SteeringModule::Module->SteeringType->SetValue(id);
        ShowSensitivity();
    });
    otherHand->ValueChanged.Add(this, [](bool on) { SteeringModule::Module->SteeringHand->SetValue(on); });
    mirrored->ValueChanged.Add(this, [](bool on) { SteeringModule::Module->ScreenInverted->SetValue(on); });
    sensitivitySlider->ValueChanged.Add(this, &SteeringSettings::ChangeSteeringSensitivity);
}

void SteeringSettings::OnEnabled() {
    if (!SteeringModule::Module) return;
    types->Mark(SteeringModule::Module->SteeringType->Value());
    otherHand->SetIsOn(SteeringModule::Module->SteeringHand->Value());
    mirrored->SetIsOn(SteeringModule::Module->ScreenInverted->Value());
    ShowSensitivity();
}

void SteeringSettings::ShowSensitivity() {
    const SteeringModule& steering = *SteeringModule::Module;
    tiltOnly->SetActive(steering.SteeringType->Value() == SteeringModule::config->tiltSteeringType);
    float value = InverseLerp(SteeringModule::maxSteerSensitivity, SteeringModule::minSteerSensitivity,
                              steering.SteeringSensitivity->Value());
    sensitivitySlider->Set(value, false);
}

} // namespace Lotmark
