/*
 * Gives the simulated store its texts and its price culture. WordSimulatedStore installs Translate
 * as a static hook, which rewrites a question in place, and then sets the culture. It may be
 * called again, as StoreService does when the language changes.
 */
#include "framework/store/SimulatedStoreWording.h"

#include "engine/device/Device.h"
#include "engine/device/SimulatedStore.h"
#include "framework/core/Core.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/store/purchases/InAppPurchasesService.h"
#include "framework/ui/localization/PlayersCulture.h"

namespace OlvexStore {

using namespace engine;

namespace {

// What has no text stays as the simulated store put it.
void Translate(SimulatedStore::Question& question, const std::string& storeId, const std::string& price) {
    auto platform = Core::GetService<Nembrio::InAppPurchases::InAppPurchasesService>();
    // Without these services the question keeps its wording.
    if (!platform || !Core::Store() || !Core::Localization()) return;
    const Nembrio::Localization::ILocalizationService& texts = *Core::Localization();
    auto take = [&](std::string& place, std::string_view key) {
        // The place is overwritten only if the key has a text; the price is passed as its single
        // argument.
        if (std::string text; texts.TryGetStringFormat(key, text, {price})) place = text;
    };
    if (auto item = Core::Store()->GetStoreItem(platform->GetProductId(storeId)))
        take(question.title, item->ItemNameLocaleKey());
    take(question.text, "store.simulated");
    take(question.buy, "store.buy");
    take(question.cancel, "cancel");
}

} // namespace

void WordSimulatedStore() {
    SimulatedStore::wording = Translate;
    // The cast gives null when another kind of billing is in use, and then prices are left alone.
    auto* store = dynamic_cast<SimulatedStore*>(&Device::Get<Billing>());
    if (!store || !store->SetCulture(Nembrio::Localization::PlayersCulture())) return;
    if (auto platform = Core::GetService<Nembrio::InAppPurchases::InAppPurchasesService>())
        platform->ForgetPrices(); // a price that is known stays
}

} // namespace OlvexStore
