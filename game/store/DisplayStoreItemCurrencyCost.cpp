/*
 * Asks the store for the cost of itemID and writes it into a label, bare or put into a localised
 * text; SetItemID refreshes at once, while a change of the other fields shows only after the next
 * Refresh.
 */
#include "game/store/DisplayStoreItemCurrencyCost.h"

#include "engine/base/Number.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"

namespace Shop {

using namespace engine;

DESCRIBE(DisplayStoreItemCurrencyCost) {
    c.Base<Component>().FIELD(label).FIELD(itemID).FIELD(displayFormatLocaleKey).METHOD(Refresh);
}

void DisplayStoreItemCurrencyCost::SetItemID(std::string id) {
    itemID = std::move(id);
    Refresh();
}

void DisplayStoreItemCurrencyCost::Refresh() {
    if (!label) label = Get<Nembrio::UI::Label>();
    int cost = int(Core::Store()->GetItemCurrencyCost(itemID));
    if (displayFormatLocaleKey.empty()) return label->SetContent(cost);
    label->SetText(displayFormatLocaleKey, ToText(cost));
}

} // namespace Shop
