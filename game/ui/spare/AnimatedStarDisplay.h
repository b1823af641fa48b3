#pragma once

#include "game/ui/spare/StarDisplay.h"

namespace Lotmark {

// Shows its displays one after the other without end, the one with most stars first.
class AnimatedStarDisplay final : public engine::Component {
    DESCRIBED(AnimatedStarDisplay)

public:
    float animationTime = 1; // real seconds of a fade
    float displayTime = 3;   // real seconds between two fades
    std::vector<engine::Handle<StarDisplay>> starLabels;

    void OnStarted() override;

private:
    engine::Routine Cycle();
    engine::Routine ChangeOpacity(engine::Handle<StarDisplay> display, float to, float time);
};

} // namespace Lotmark
