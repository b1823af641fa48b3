#include "game/store/buttons/RemoveAdsButton.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/worker/Semaphore.h"

namespace Lotmark::UI {

DESCRIBE(RemoveAdsButton) {
    c.Base<engine::Component>().FIELD(blocker);
}

void RemoveAdsButton::OnCreated() {
    Core::Store()->ItemPurchaseSuccess.Add(this, [this](const std::string&) { Refresh(); });
    Core::Store()->RestoreSuccess.Add(this, &RemoveAdsButton::Refresh);
}

void RemoveAdsButton::Refresh() {
    blocker->SetActive(Core::Adverts()->DisplayRestrictions().IsLocked());
}

} // namespace Lotmark::UI
