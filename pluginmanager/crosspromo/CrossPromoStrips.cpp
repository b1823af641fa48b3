/*
 * Shows strips and screen ads of promoted games and passes the screen's events on to the game. A
 * strip comes from the cache or is loaded first, and a click on it loads another to take its
 * place. The flags isLoading and isHidden carry a wish to hide across the wait for a picture.
 * Screen ads take a shorter way, without the cache. Initialize must run before all else.
 */
#include "pluginmanager/crosspromo/CrossPromoStrips.h"

#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/CreativeDownload.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/crosspromo/PromotionReports.h"

namespace PM {

using namespace engine;

DESCRIBE(CrossPromoStrips) {
    c.Base<Component>();
}

void CrossPromoStrips::Initialize(Handle<PMCrossPromoObject> itsScreen) {
    cache = Object().Add<CreativeCache>();
    // Set before the first call of Cache, as the kind decides which promotions it asks for; the
    // default is interstitials.
    cache->kind = PromotionKind::Banner;
    screen = itsScreen;
    screen->BannerClickEvent.Add(this, &CrossPromoStrips::OnClick);
    screen->BannerFailEvent.Add(this, [this](const std::string& location, const SharedApplication&) {
        cache->Forget(location);
        BannerFailEvent.Raise(location);
    });
    screen->BannerHideEvent.Add(this, [this](const std::string& location, const SharedApplication&) {
        cache->Forget(location);
        BannerHideEvent.Raise(location);
    });
    // Screen ads never enter the cache, so there is nothing to forget here.
    screen->ScreenAdFailEvent.Add(this, [this](const std::string& location, const SharedApplication&) {
        ScreenAdFailEvent.Raise(location);
    });
    screen->ScreenAdHideEvent.Add(this, [this](const std::string& location, const SharedApplication&) {
        ScreenAdHideEvent.Raise(location);
    });
}

void CrossPromoStrips::ShowBanner(const std::string& location) {
    PMLogger::Info("PMCrossPromoMechanism :: Banner");
    if (const CreativeCache::Loaded* ready = cache->Find(location)) {
        // A copy, since the screen's events can make the cache forget the entry while Display
        // still uses it.
        CreativeCache::Loaded taken = *ready;
        return Display(location, taken.promotion, taken.picture, false);
    }
    PMCrossPromoCampaign* campaign = PMCrossPromoMechanism::Instance()->Campaign(location);
    std::optional<Promotion> next = campaign ? campaign->GetNext(PromotionKind::Banner) : std::nullopt;
    next ? Load(location, *next, false) : BannerFailEvent.Raise(location);
}

// With isReload the clicked strip is still on the screen while its successor loads. That decides
// below how hiding and failure are handled.
void CrossPromoStrips::Load(const std::string& location, const Promotion& promotion, bool isReload) {
    isLoading = true;
    ReportRequest(promotion, VariantOf(PromotionKind::Banner));
    LoadCreative(promotion).Then(this, [=, this](const PictureAnswer& picture) {
        isLoading = false;
        // The exchange reads the wish to hide and clears it, so that it doesn't swallow the next
        // strip as well. On a reload the old strip has to be taken off the screen; on a first load
        // none is there yet, so only the event is raised.
        if (std::exchange(isHidden, false))
            return isReload ? screen->HideBanner() : BannerHideEvent.Raise(location);
        if (picture.Value()) return Display(location, promotion, picture.Value(), isReload);
        if (!isReload) BannerFailEvent.Raise(location); // else the clicked one stays
    });
}

void CrossPromoStrips::Display(const std::string& location, const Promotion& promotion,
                               const Picture& picture, bool isReload) {
    ReportDisplay(promotion);
    screen->ShowBanner(promotion, location, picture, isReload);
}

void CrossPromoStrips::HideBanner() {
    // The picture under way can't be called back, so the wish is noted and Load acts on it when
    // the answer comes.
    if (isLoading)
        isHidden = true;
    else
        screen->HideBanner();
}

void CrossPromoStrips::OnClick(const std::string& location, const SharedApplication& app) {
    // The clicked promotion has served its turn; without this the next ShowBanner could bring it
    // again from the cache.
    cache->Forget(location);
    BannerClickedEvent.Raise(location);
    PMLogger::Info("PMCrossPromoMechanism :: ReloadBanner");
    PMCrossPromoCampaign* campaign = PMCrossPromoMechanism::Instance()->Campaign(location);
    if (!campaign) return BannerFailEvent.Raise(location);
    // The clicked game's id goes along with the request. When the campaign has nothing to offer,
    // the present strip stays and no failure is raised.
    if (std::optional<Promotion> next = campaign->GetNext(PromotionKind::Banner, app->AppId()))
        Load(location, *next, true);
}

// Shared by the two ways in which ShowScreenAd can end without an ad: no promotion to show, or no
// picture for it.
void CrossPromoStrips::FailScreenAd(const std::string& location) {
    PMLogger::Info("PMCrossPromoMechanism :: OnScreenAdFail");
    ScreenAdFailEvent.Raise(location);
}

void CrossPromoStrips::ShowScreenAd(const std::string& location) {
    PMLogger::Info([&] { return "PMCrossPromoMechanism :: ShowScreenAd :: " + location; });
    PMCrossPromoCampaign* campaign = PMCrossPromoMechanism::Instance()->Campaign(location);
    if (!campaign) return;
    std::optional<Promotion> next = campaign->GetNext(PromotionKind::ScreenAd);
    if (!next) return FailScreenAd(location);
    // The callback keeps its own copies of the promotion and the location, because this call has
    // returned by the time a download ends.
    LoadCreative(*next).Then(this, [=, this](const PictureAnswer& picture) {
        if (!picture.Value()) return FailScreenAd(location);
        screen->ShowScreenAd(*next, location, picture.Value());
    });
}

} // namespace PM
