#pragma once

#include "framework/missions/requirements/RequirementBase.h"

namespace Nembrio::Missions::Presets {

// A price that the start of a mission takes, or an amount that the player must merely have.
class CurrencyRequirement : public Requirement<RequirementData> {
    DESCRIBED(CurrencyRequirement)

public:
    std::string requiredCurrencyId;
    int requiredCurrencyAmount = 0;
    bool consumesCurrency = true;

    bool IsMet() const override { return Balance() >= EarlierPrices() + requiredCurrencyAmount; }
    float Progress() const override; // above 1 for one who has more
    std::string ProgressText() const override;
    void ConsumeResources() override;

protected:
    void TrackingStarts() override;
    void TrackingStops() override { watching.End(); }

private:
    std::int64_t Balance() const;
    bool IsPrice() const;
    std::int64_t EarlierPrices() const;

    engine::Subscription watching;
};

} // namespace Nembrio::Missions::Presets
