#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Slider;
class Toggle;
} // namespace Nembrio::UI

namespace Lotmark {

class Choices;

// How the player steers with mouse or fingers; the steering module keeps it.
class SteeringSettings final : public engine::Component {
    DESCRIBED(SteeringSettings)

public:
    engine::Handle<Choices> types;
    engine::Handle<Nembrio::UI::Toggle> otherHand;
    engine::Handle<Nembrio::UI::Toggle> mirrored;          // the picture, and the steering with it
    engine::Handle<Nembrio::UI::Slider> sensitivitySlider; // the highest at its left end
    engine::Handle<engine::SceneObject> tiltOnly;          // shown with tilt steering

    void ChangeSteeringSensitivity(float value); // 0 to 1, as on the slider

    void OnCreated() override;
    void OnEnabled() override;

private:
    void ShowSensitivity();
};

} // namespace Lotmark
