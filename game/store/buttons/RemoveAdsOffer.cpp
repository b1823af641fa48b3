/*
 * Decides on creation whether the offer is there at all, by the configured advertAfterMission, and
 * writes the price on each enabling and again once the store has initialised.
 */
#include "game/store/buttons/RemoveAdsOffer.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/store/StoreCommands.h"
#include "framework/ui/localization/Label.h"
#include "game/common/config/AppServicesConfig.h"

namespace Lotmark::UI {

DESCRIBE(RemoveAdsOffer) {
    c.Base<engine::Component>().FIELD(price);
}

void RemoveAdsOffer::OnCreated() {
    Object().SetActive(!AppServicesConfig::Get()->advertAfterMission.empty());
    Core::Store()->StoreInitializationSuccess.Add(this, &RemoveAdsOffer::ShowPrice); // tells the prices
}

void RemoveAdsOffer::ShowPrice() const {
    // Needs a BuyItemParam on the same object, which names the item whose price is shown.
    const std::string& item = Get<Nembrio::Store::BuyItemParam>()->itemID;
    price->SetTextDirectly(Core::Store()->GetItemFormattedPrice(item, "", Nembrio::Store::PriceFormat::Name));
}

} // namespace Lotmark::UI
