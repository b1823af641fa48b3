#pragma once

#include "framework/store/checkout/IStoreWindow.h"
#include "framework/store/config/StoreConfig.h"

namespace OlvexStore::UI {

// A question or a notice of the store, in the form that the configuration gives it.
class StorePopup {
public:
    void Initialize(const Config::StorePopupConfig& config); // which outlives it

    Config::StorePopupType Type() const {
        return popupConfig ? popupConfig->type : Config::StorePopupType::None;
    }
    bool IsEnabled() const { return Type() != Config::StorePopupType::None; }
    // Answers whether to go on; true at once when nothing can be shown.
    void ShowPopup(const std::string& itemId, engine::Delegate<void(bool)> callback) const;

private:
    bool TryShow(const std::string& itemId, const engine::Delegate<void(bool)>& callback) const;

    const Config::StorePopupConfig* popupConfig = nullptr;
    engine::Handle<IStoreWindow> popupWindow;
};

struct StorePopups {
    void Initialize(const Config::StorePopupsConfig& config);

    StorePopup PurchaseQueryPopup;
    StorePopup PurchaseSuccessPopup;
    StorePopup PurchaseFailPopup;
    StorePopup RestoreSuccessPopup;
    StorePopup RestoreFailPopup;
    StorePopup StoreNotReadyPopup;
};

} // namespace OlvexStore::UI
