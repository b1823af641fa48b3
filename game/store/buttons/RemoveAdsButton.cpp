/*
 * Keeps the blocker and the button on the same object in step with the lock on adverts. The lock
 * is read anew on each enabling, purchase and successful restore, so nothing is remembered here
 * that could go stale.
 */
#include "game/store/buttons/RemoveAdsButton.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/worker/Semaphore.h"
#include "framework/ui/controls/Button.h"

namespace Lotmark::UI {

DESCRIBE(RemoveAdsButton) {
    c.Base<engine::Component>().FIELD(blocker);
}

void RemoveAdsButton::OnCreated() {
    Core::Store()->ItemPurchaseSuccess.Add(this, [this](const std::string&) { Refresh(); });
    Core::Store()->RestoreSuccess.Add(this, &RemoveAdsButton::Refresh);
}

void RemoveAdsButton::Refresh() {
    bool areNoneShown = Core::Adverts()->DisplayRestrictions().IsLocked();
    blocker->SetActive(areNoneShown);
    if (auto button = Get<Nembrio::UI::Button>()) button->SetInteractable(!areNoneShown); // for the keys
}

} // namespace Lotmark::UI
