#pragma once

#include "engine/scene/Component.h"
#include "game/missions/objectives/LotmarkTargetTimeObjective.h"

namespace Lotmark {

// The time limit of the mission on the HUD.
class TimeLimitIndicator : public engine::Component {
    DESCRIBED(TimeLimitIndicator)

public:
    engine::Ref<LotmarkTargetTimeObjective> objective; // none: it has no limit
};

// The time limits of its medals.
class MedalTimeLimitIndicator : public engine::Component {
    DESCRIBED(MedalTimeLimitIndicator)

public:
    std::vector<engine::Ref<LotmarkTargetTimeObjective>> objectives;
};

} // namespace Lotmark
