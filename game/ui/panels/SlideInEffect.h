#pragma once

#include "engine/ui/UiComponent.h"

namespace Lotmark {

// Slides its element between its place and a hidden one, in game time. Its place is where it stands at its
// first slide. A new slide ends the one before, whose callback then never comes.
class SlideInEffect final : public engine::UiComponent {
    DESCRIBED(SlideInEffect)

public:
    using Callback = engine::Delegate<void()>;

    float waitingTime = 0; // seconds before a slide, and between the way out and the way back
    float playTime = 1;    // seconds of one way
    float hideOffsetX = 0;
    float hideOffsetY = 0;
    float showOffset = 0;      // how far the slide out and back goes to the right
    bool useTarselHost = true; // the slide goes on while the object is inactive

    void StartEffect(Callback finished = nullptr);         // in
    void StartEffectBackward(Callback finished = nullptr); // out
    void StartEffectWithRevind();                          // out and back
    void StopCurrentPlayingRoutineOnHost() { playingRoutine.Stop(); }

    void OnCreated() override;

private:
    engine::Vector2 BasePosition();
    engine::Vector2 HiddenPosition() { return BasePosition() + engine::Vector2{hideOffsetX, hideOffsetY}; }
    void Begin(engine::Routine slide);
    engine::Routine Slide(engine::Vector2 from, engine::Vector2 to, Callback finished);
    engine::Routine SlideOutAndBack();
    bool Advance(engine::Vector2 from, engine::Vector2 to);

    std::optional<engine::Vector2> basePosition;
    float playingTime = 0; // seconds of the present way
    engine::RunningRoutine playingRoutine;
};

} // namespace Lotmark
