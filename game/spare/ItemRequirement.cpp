/*
 * A mission requirement that compares the store's count of an item with a wanted amount, can take
 * that amount, and updates itself while it is tracked.
 */
#include "game/spare/ItemRequirement.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ItemRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>();
    c.FIELD(requiredItemId).FIELD(requiredItemAmount).FIELD(consume);
}

// With 3 of 5 coins and consume set this reads "coins 3/5 Consumed".
std::string ItemRequirement::ProgressText() const {
    return Format("{0} {1}/{2}{3}", requiredItemId, Count(), requiredItemAmount, consume ? " Consumed" : "");
}

void ItemRequirement::ConsumeResources() {
    if (consume && Core::Store()->IsItemConsumable(requiredItemId))
        Core::Store()->ConsumeItem(requiredItemId, requiredItemAmount);
}

// Asked of the store on each call, so no copy can go stale.
int ItemRequirement::Count() const {
    return Core::Store()->GetItemCount(requiredItemId);
}

void ItemRequirement::TrackingStarts() {
    auto onChange = [this](const std::string& itemId) {
        if (itemId == requiredItemId) Update();
    };
    watching = Core::Store()->ItemCountChanged.Add({this, onChange});
}

} // namespace Lotmark
