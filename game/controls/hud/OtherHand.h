#pragma once

#include "engine/ui/UiComponent.h"

namespace Steering::UI {

// Mirrors its element within the parent while the controls are set for the other hand. Its children stay.
class FlipOnInverseSteering : public engine::UiComponent {
    DESCRIBED(FlipOnInverseSteering)

public:
    void Flip(const bool& doFlip);

    void OnCreated() override;

private:
    bool isFlipped = false;
};

// Mirrors its element only while one of these is shown: they are mirrored onto its place.
class FlipBesideMirrored final : public FlipOnInverseSteering {
    DESCRIBED(FlipBesideMirrored)

public:
    std::vector<engine::Handle<engine::SceneObject>> mirrored;

    void OnCreated() override { UiComponent::OnCreated(); }
    void OnFrame() override;
};

// Lets the two buttons of the ButtonSteer beside it change places for the other hand. Where they are mirrored
// too, this keeps the left one on the left.
class SwapSteeringButtonPosition : public engine::Component {
    DESCRIBED(SwapSteeringButtonPosition)

public:
    void Swap(const bool& inverted);

    void OnCreated() override;

private:
    bool isInverted = false;
};

// Makes room for the mirrored controls: the element on its object steps aside for them.
class StepAsideForOtherHand final : public engine::UiComponent {
    DESCRIBED(StepAsideForOtherHand)

public:
    float way = 0; // units to the right

    void OnCreated() override;

private:
    void Follow(const bool& isMirrored);

    bool isAside = false;
};

} // namespace Steering::UI
