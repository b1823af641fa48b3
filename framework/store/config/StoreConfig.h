#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/store/config/Currency.h"
#include "framework/store/config/StoreItem.h"
#include "framework/ui/dialogs/MessageDialogContent.h"

namespace OlvexStore::Config {

enum class StorePopupType : std::int32_t { MessageDialog = 0, UIWindow = 1, None = 2 };

// What the player sees at one point of a real-money purchase or a restore.
struct StorePopupConfig {
    StorePopupType type = StorePopupType::None;
    std::string windowResourcesTemplatePath; // of a UIWindow
    Nembrio::UI::MessageDialogContent dialogContent;
};

struct StorePopupsConfig {
    StorePopupConfig purchaseQueryPopup;
    StorePopupConfig purchaseSuccessPopup;
    StorePopupConfig purchaseFailPopup;
    StorePopupConfig restoreSuccessPopup;
    StorePopupConfig restoreFailPopup;
    StorePopupConfig storeNotReadyPopup;
};

// All that the store sells. Other features append to its lists from an `*.extend.json`.
class StoreConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(StoreConfig)

public:
    static constexpr const char* ConfigKey = "storeConfig";

    std::string Key() const override { return ConfigKey; }

    std::string defaultCurrency;
    bool enableAggresiveSaving = true; // a save after each change
    bool enterActivityDuringItemRestore = false;
    std::vector<engine::Ref<Currency>> currencies;
    std::vector<engine::Ref<StoreItem>> storeItems;
    StorePopupsConfig popups;
};

} // namespace OlvexStore::Config
