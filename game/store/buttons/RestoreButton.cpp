/*
 * Starts a restore and passes its success or failure to the purchase popup, if there is one.
 */
#include "game/store/buttons/RestoreButton.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "game/store/UIStorePurchasePopup.h"

namespace Lotmark::UI {

DESCRIBE(RestoreButton) {
    c.Base<engine::Component>().METHOD(RestorePurchase);
}

namespace {

void ShowRestoreOutcome(bool success) {
    if (auto popup = Core::UI()->GetWindow<Shop::UIStorePurchasePopup>()) popup->ShowRestorePopup(success);
}

} // namespace

void RestoreButton::RestorePurchase() {
    // The list of subscriptions doubles as the flag for having them: a second press finds it
    // filled, or one restore would show its outcome twice. Subscribing comes first, so that an
    // immediate answer isn't missed.
    if (!ListenForRestore()) SubscribeForRestore();
    Core::Store()->RestoreItems();
}

void RestoreButton::SubscribeForRestore() {
    listening.push_back(Core::Store()->RestoreSuccess.Add([] { ShowRestoreOutcome(true); }));
    listening.push_back(Core::Store()->RestoreFail.Add([] { ShowRestoreOutcome(false); }));
}

} // namespace Lotmark::UI
