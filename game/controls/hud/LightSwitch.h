#pragma once

#include "engine/ui/Graphic.h"

namespace Steering::UI {

// Makes the button beside it work a light of the player's car, and colours its symbol while that is on.
class LightSwitch : public engine::Component {
    DESCRIBED(LightSwitch)

public:
    enum class Light : std::int32_t { LeftBlinkers = 0, RightBlinkers = 1, HeadLights = 2 };

    Light light = Light::HeadLights;
    engine::Handle<engine::Graphic> symbol;
    engine::Color onColor = engine::Color::White();

    void OnCreated() override;

private:
    template <class Property>
    void Connect(const Property& state, void (*command)());
};

} // namespace Steering::UI
