/*
 * Declares a requirement whose state is computed from the store's present count, with a
 * subscription that lives from TrackingStarts to TrackingStops.
 */
#pragma once

#include "framework/missions/requirements/RequirementBase.h"

namespace Lotmark {

// So many of an item of the store, which the start may take.
class ItemRequirement : public Nembrio::Missions::Requirement<Nembrio::Missions::RequirementData> {
    DESCRIBED(ItemRequirement)

public:
    std::string requiredItemId;
    int requiredItemAmount = 0;
    bool consume = false;

    bool IsMet() const override { return Count() >= requiredItemAmount; }
    // An amount of 0 counts as done and is kept out of the division. The result is not capped: 3
    // of 2 gives 1.5.
    float Progress() const override {
        return requiredItemAmount == 0 ? 1 : float(Count()) / float(requiredItemAmount);
    }
    std::string ProgressText() const override;
    void ConsumeResources() override;

private:
    int Count() const;
    void TrackingStarts() override;
    void TrackingStops() override { watching.End(); }

    engine::Subscription watching;
};

} // namespace Lotmark
