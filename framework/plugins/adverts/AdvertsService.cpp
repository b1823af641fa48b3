/*
 * Starts and stops the parts that show adverts, and shuts off the unasked ones once the player
 * owns the no-ads item. The configuration is read first, then ownership is checked, then the parts
 * start with that configuration. A purchase during play repeats the ownership check.
 * displayRestrictions carries the outcome to the banners and interstitials, which hold a reference
 * to it.
 */
#include "framework/plugins/adverts/AdvertsService.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/plugins/consent/IConsentService.h"

namespace Nembrio::Advertisements {

using namespace engine;

DESCRIBE(AdvertsService) {
    c.Base<AsyncCoreService, IAdvertsService>().Formerly("Nembrio.Advertisements.Adverts");
    c.With(RequiredServices{ClassOf<Plugins::IPluginsService>()});
    // These concern the order only: the store may still be absent, so the code below checks for
    // it.
    c.With(InitializeAfterServices{ClassOf<Logging::ILoggerConfiguratorService>(),
                                   ClassOf<Store::IStoreService>(), ClassOf<States::IStateService>(),
                                   ClassOf<UI::IUIService>(), ClassOf<Privacy::IConsentService>()});
}

namespace {

constexpr float AdvertFadeTime = 0.2f; // seconds

} // namespace

void AdvertsService::ShowActivity(bool withTransition) {
    Core::Activity()->Enter(withTransition);
    // Sound is optional, while the activity service is used unchecked and must exist.
    if (Core::Audio()) Core::Audio()->SetMuteTemporary(true, AdvertFadeTime);
}

void AdvertsService::HideActivity(bool withTransition) {
    Core::Activity()->Exit(withTransition);
    if (Core::Audio()) Core::Audio()->SetMuteTemporary(false, AdvertFadeTime);
}

void AdvertsService::Initialize(std::function<void(bool)> onFinished) {
    config = Core::Config()->GetDeserializedPropertyTree<AdvertsConfigNode>(AdvertsConfigNode::ConfigKey);
    // Comes before the parts start, since Banners::Initialize looks at the semaphore to decide
    // whether to follow the states at all.
    UpdateDisplayAdsProperty();
    if (Core::Store()) {
        purchases = Core::Store()->ItemPurchaseSuccess.Add([this](const std::string& itemId) {
            if (itemId == config->noAdsStoreItem) UpdateDisplayAdsProperty();
        });
    }
    banners.Initialize(config);
    interstitials.Initialize(config);
    videos.Initialize(config);
    onFinished(true);
}

void AdvertsService::Deinitialize(std::function<void()> onDone) {
    // Ended first, so that no purchase reaches the handler while the parts shut down.
    purchases.End();
    banners.Deinitialize();
    interstitials.Deinitialize();
    videos.Deinitialize();
    onDone();
}

void AdvertsService::UpdateDisplayAdsProperty() {
    const std::string& item = config->noAdsStoreItem;
    // The flag keeps the semaphore from being raised twice, as this runs at the start and on each
    // purchase of the item. Deinitialize resets neither of them, so they still agree after another
    // start.
    if (item.empty() || wasDisplayRestrictionsSemaphoreSet) return;
    if (!Core::Store())
        return Log::Warning(
            "No Ads Item functionality is unavailable because Store module is not installed.");
    if (!Core::Store()->IsItemDefined(item)) {
        return Log::WarningFormat(
            "Item '{0}' is defined as 'No Ads' items in 'Adverts Config' but it's not "
            "defined in Store. No ads item functionality will not be available until it's "
            "defined in Store.",
            item);
    }
    // The flag stays unset here, so a later purchase gets through to the lines below.
    if (!Core::Store()->IsItemPurchased(item)) return;
    wasDisplayRestrictionsSemaphoreSet = true;
    Core::Plugins()->Ads().BlockAdsAfterInapp();
    displayRestrictions.Raise();
}

} // namespace Nembrio::Advertisements
