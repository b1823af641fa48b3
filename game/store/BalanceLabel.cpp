/*
 * Asks the store for the balance in every frame once the core is ready, but touches the label only
 * on a change.
 */
#include "game/store/BalanceLabel.h"

#include "engine/base/Number.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(BalanceLabel) {
    c.Base<Component>().FIELD(currencyID);
}

void BalanceLabel::OnFrame() {
    if (!Core::IsInitialized()) return;
    std::int64_t balance = Core::Store()->GetCurrencyCount(currencyID);
    // Nothing is stored at first, so even a balance of 0 gets written once.
    if (std::exchange(shown, balance) == balance) return;
    GetBelow<Nembrio::UI::Label>()->SetTextDirectly(ToText(balance));
}

} // namespace Lotmark
