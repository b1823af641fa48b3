#pragma once

#include "engine/base/OnlyOne.h"
#include "game/missions/scoring/ComfortPointsConfig.h"

namespace Lotmark {

class PointsRecorder;

// Watches the totals of all rules of the road, for one stay in the gameplay state. Each run of a mission
// counts for itself, and the town's penalty waits in the save until he is back there.
class ComfortPoints final : public engine::Described, public engine::OnlyOne<ComfortPoints> {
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
    void BringBackTownPoints();
    void FollowRewinds();

    engine::Ref<ComfortPointsConfig> config;
    engine::Ref<Nembrio::SmartProperty<int>> currentPositivePoints, currentNegativePoints, townPoints;
    std::vector<engine::Ref<PointsRecorder>> recorders;
    std::vector<engine::Subscription> watching;
};

} // namespace Lotmark
