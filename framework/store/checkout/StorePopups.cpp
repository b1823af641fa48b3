/*
 * Shows a store popup as a registered window or as a message dialog and turns the player's choice
 * into one yes or no. A popup that is disabled or cannot be shown answers yes, so purchases and
 * restores do not stall on it.
 */
#include "framework/store/checkout/StorePopups.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/IMessageDialogWindow.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"

namespace OlvexStore::UI {

using namespace engine;
using Config::StorePopupType;
using Nembrio::Log;

void StorePopups::Initialize(const Config::StorePopupsConfig& config) {
    PurchaseQueryPopup.Initialize(config.purchaseQueryPopup);
    PurchaseSuccessPopup.Initialize(config.purchaseSuccessPopup);
    PurchaseFailPopup.Initialize(config.purchaseFailPopup);
    RestoreSuccessPopup.Initialize(config.restoreSuccessPopup);
    RestoreFailPopup.Initialize(config.restoreFailPopup);
    StoreNotReadyPopup.Initialize(config.storeNotReadyPopup);
}

void StorePopup::Initialize(const Config::StorePopupConfig& config) {
    // Kept as a pointer, so the config must outlive the popup.
    popupConfig = &config;
    if (config.type != StorePopupType::UIWindow || !Core::UI()) return;
    // A window of another type gives null, which TryShow later treats as not shown.
    popupWindow = As<IStoreWindow>(Core::UI()->LoadAndRegisterWindow(config.windowResourcesTemplatePath));
    if (!popupWindow) Log::Error("All windows used in store have to inherit from StoreWindow");
}

void StorePopup::ShowPopup(const std::string& itemId, Delegate<void(bool)> callback) const {
    Delegate<void(bool)> answer = [callback](bool goesOn) {
        // Tested when the answer comes, since the callback may be empty or its owner gone by then.
        if (callback) callback(goesOn);
    };
    // TryShow returns false without having used the answer, so it is not given twice.
    if (!IsEnabled() || !TryShow(itemId, answer)) answer(true);
}

bool StorePopup::TryShow(const std::string& itemId, const Delegate<void(bool)>& answer) const {
    if (!Core::UI()) {
        Log::Warning("UI service is not installed. Store popups will not work until it's installed.");
        return false;
    }
    if (Type() == StorePopupType::UIWindow) {
        if (!popupWindow) return false;
        popupWindow->Show(itemId, answer);
        return true;
    }
    Handle<Nembrio::UI::IMessageDialogWindow> dialog = Core::UI()->PredefinedWindows().MessageDialogWindow();
    if (!dialog) return false;
    // No button content answers false however the dialog is left. With a single button any press
    // answers true. With two, index 0 answers false and index 1 true.
    const auto& buttons = popupConfig->dialogContent.buttonsContent;
    // Of several buttons the second is the one that agrees.
    dialog->Show(popupConfig->dialogContent,
                 [answer, hasButtons = buttons.has_value(), isNotice = buttons && buttons->size() < 2](
                     int pressed) { answer(hasButtons && (isNotice || pressed == 1)); });
    return true;
}

} // namespace OlvexStore::UI
