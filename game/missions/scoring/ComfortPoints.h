#pragma once

#include "game/missions/scoring/ComfortPointsConfig.h"

namespace Lotmark {

// Watches the totals of all rules of the road, for one stay in the gameplay state.
class ComfortPoints final : public engine::Described {
    DESCRIBED(ComfortPoints)

public:
    inline static engine::Event<int> NegativePointsChanged;
    // At each change that ends at or above the maximum. True when it lies so far above as only a person hit
    // brings it.
    inline static engine::Event<bool> OnMaxNegativePointsReached;

    void Initialize();
    void Deinitialize();

    int NegativePoints() const { return currentNegativePoints->Value(); }
    int PositivePoints() const { return currentPositivePoints->Value(); }
    void ResetAllPoints();

private:
    void Announce(int negativePoints);

    engine::Ref<ComfortPointsConfig> config;
    engine::Ref<Nembrio::SmartProperty<int>> currentPositivePoints, currentNegativePoints;
    std::vector<engine::Subscription> watching;
};

} // namespace Lotmark
