/*
 * Switches a button's collider by comparing the ownership of a store item with stateWithIAP, and
 * greys the button out when they differ. The state is set on creation, again once the core has
 * initialized, and after a purchase that concerns the item.
 */
#include "game/spare/ShopButtonStateChangeWithIAP.h"

#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShopButtonStateChangeWithIAP) {
    c.Base<Component>().FIELD(itemID).FIELD(stateWithIAP).FIELD(materialDisabled).FIELD(renderers);
}

void ShopButtonStateChangeWithIAP::OnCreated() {
    Core::Store()->ItemPurchaseSuccess.Add(this, &ShopButtonStateChangeWithIAP::OnPurchased);
    // Must come before the first SetState, which greys out whatever is in this list.
    if (renderers.empty()) renderers = Object().GetAll<Renderer>();
    SetState(StoreCheck());
    // The check above may have run before the core was ready, so it is repeated then.
    if (!Core::IsInitialized()) Core::InitializationSucceeded.Add(this, &ShopButtonStateChangeWithIAP::Init);
}

void ShopButtonStateChangeWithIAP::Init() {
    // The handler is needed for one notification only.
    Core::InitializationSucceeded.Remove(this, &ShopButtonStateChangeWithIAP::Init);
    SetState(StoreCheck());
}

bool ShopButtonStateChangeWithIAP::StoreCheck() const {
    return Core::Store()->IsItemPurchased(itemID);
}

void ShopButtonStateChangeWithIAP::SetState(bool isOwned) {
    Get<Collider>()->SetEnabled(isOwned == stateWithIAP);
    if (isOwned == stateWithIAP) return;
    for (const Handle<Renderer>& renderer : renderers) {
        if (renderer) renderer->SetMaterial(materialDisabled);
    }
}

void ShopButtonStateChangeWithIAP::OnPurchased(const std::string& purchasedID) {
    // Buying another item can unlock this one too, so both cases count as owned.
    if (purchasedID == itemID || Core::Store()->IsItemUnlockDependent(purchasedID, itemID)) SetState(true);
}

} // namespace Lotmark
