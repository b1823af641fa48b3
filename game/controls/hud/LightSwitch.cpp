/*
 * Makes a button work one of the car's lights and colours its symbol by that light's state. A
 * click only runs the command; the colour follows the property, so it also shows a light that was
 * switched elsewhere.
 */
#include "game/controls/hud/LightSwitch.h"

#include "framework/ui/controls/Button.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/vehicles/physics/DrivingProperties.h"

namespace Steering::UI {

using namespace engine;
using Kordyn::DrivingProperties;
using Lotmark::GameplayCommands;

DESCRIBE(LightSwitch::Light) {
    c.VALUE(LeftBlinkers).VALUE(RightBlinkers).VALUE(HeadLights);
}

DESCRIBE(LightSwitch) {
    c.Base<Component>().FIELD(light).FIELD(symbol).FIELD(onColor);
}

template <class Property>
void LightSwitch::Connect(const Property& state, void (*command)()) {
    Get<Nembrio::UI::Button>()->Click.Add(this, [command](Nembrio::UI::Button&) { command(); });
    // The symbol's colour at this moment becomes the one for off, so it has to be read before show
    // first runs.
    auto show = [this, offColor = symbol->Color()](const auto& level) {
        symbol->SetColor(level ? onColor : offColor);
    };
    state->ValueChanged.Add(this, show);
    // Shows a light that is already on, without waiting for a change.
    show(state->Value());
}

void LightSwitch::OnCreated() {
    // The choice is made once, at creation; changing light later connects nothing new.
    switch (light) {
    case Light::LeftBlinkers:
        return Connect(DrivingProperties::LeftBlinkers(), GameplayCommands::BlinkersLeft);
    case Light::RightBlinkers:
        return Connect(DrivingProperties::RightBlinkers(), GameplayCommands::BlinkersRight);
    case Light::HeadLights:
        return Connect(DrivingProperties::HeadLights(), GameplayCommands::ToggleHeadLights);
    }
}

} // namespace Steering::UI
