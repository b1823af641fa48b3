/*
 * Compares the player's balance in the store with an amount, and takes that amount at the
 * mission's start if it is a price. While tracked, it calls Update when the store reports a change
 * of its own currency. Several prices in the same currency are added up, so that one balance is
 * not counted twice.
 */
#include "framework/missions/spare/CurrencyRequirement.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/missions/MissionBase.h"
#include "framework/missions/requirements/RequirementsComponent.h"

namespace Nembrio::Missions::Presets {

using namespace engine;

DESCRIBE(CurrencyRequirement) {
    c.Base<RequirementBase>().FIELD(requiredCurrencyId).FIELD(requiredCurrencyAmount).FIELD(consumesCurrency);
}

float CurrencyRequirement::Progress() const {
    // Nothing required counts as complete, which also avoids a division by zero.
    return requiredCurrencyAmount == 0 ? 1 : float(Balance()) / float(requiredCurrencyAmount);
}

std::string CurrencyRequirement::ProgressText() const {
    return Format("{0}/{1}", Balance(), requiredCurrencyAmount);
}

void CurrencyRequirement::ConsumeResources() {
    if (IsPrice()) Core::Store()->TryReduceCurrency(requiredCurrencyId, requiredCurrencyAmount);
}

void CurrencyRequirement::TrackingStarts() {
    auto onChange = [this](const std::string& currencyId, std::int64_t) {
        if (currencyId == requiredCurrencyId) Update();
    };
    watching = Core::Store()->CurrencyCountChanged.Add({this, onChange});
}

std::int64_t CurrencyRequirement::Balance() const {
    return Core::Store()->GetCurrencyCount(requiredCurrencyId);
}

bool CurrencyRequirement::IsPrice() const {
    return consumesCurrency && Core::Store()->IsCurrencyConsumable(requiredCurrencyId);
}

// What the mission takes of the same currency before this price is paid.
std::int64_t CurrencyRequirement::EarlierPrices() const {
    auto* mission = dynamic_cast<MissionBase*>(parentMission.Get());
    if (!mission || !IsPrice()) return 0;
    std::int64_t sum = 0;
    for (const auto& component : mission->GetComponents<RequirementsComponent>()) {
        for (const auto& other : component->GetRequirements<CurrencyRequirement>()) {
            // Only prices ahead of this one count. With prices of 100 and then 50 in one currency,
            // the first needs a balance of 100, while the second gets 100 from here and needs 150.
            if (other.Get() == this) return sum;
            if (other->requiredCurrencyId == requiredCurrencyId && other->IsPrice())
                sum += other->requiredCurrencyAmount;
        }
    }
    return sum;
}

} // namespace Nembrio::Missions::Presets
