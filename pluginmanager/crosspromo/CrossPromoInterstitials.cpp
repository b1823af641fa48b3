/*
 * Shows a promoted game over the whole screen, from the cache when a picture is ready and
 * otherwise after a limited wait for it. Initialize must come first, since it creates the cache
 * and listens to the screen. Display hands the picture to the screen, whose click, close or fail
 * event ends the showing; Fail ends it when there was nothing to display. Both ends drop the
 * first-ad state before they tell the listeners.
 */
#include "pluginmanager/crosspromo/CrossPromoInterstitials.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Patience.h"
#include "pluginmanager/crosspromo/CreativeDownload.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/crosspromo/PromotionReports.h"

namespace PM {

using namespace engine;

using Mechanism = PMCrossPromoMechanism;

DESCRIBE(CrossPromoInterstitials) {
    c.Base<Component>();
}

void CrossPromoInterstitials::Initialize(Handle<PMCrossPromoObject> itsScreen) {
    cache = Object().Add<CreativeCache>();
    screen = itsScreen;
    screen->InterstitialClickEvent.Add(this, &CrossPromoInterstitials::OnFinished);
    screen->InterstitialCloseEvent.Add(this, &CrossPromoInterstitials::OnFinished);
    screen->InterstitialFailEvent.Add(this, &CrossPromoInterstitials::OnFailed);
}

void CrossPromoInterstitials::ShowInterstitial(const std::string& location, bool isFirstAd) {
    PMLogger::Info("PMCrossPromoMechanism :: ShowInterstitial");
    if (const CreativeCache::Loaded* ready = isFirstAd ? nullptr : cache->Find(location)) {
        // A copy, because the pointer leads into the cache: should the screen report an end while
        // Display still runs, Forget would erase the entry under it.
        CreativeCache::Loaded taken = *ready;
        return Display(location, taken.promotion, taken.picture);
    }
    PMCrossPromoCampaign* campaign = Mechanism::Instance()->Campaign(location);
    std::optional<Promotion> next = campaign ? campaign->GetNext(PromotionKind::Interstitial) : std::nullopt;
    if (!next) return Fail(location);
    ReportRequest(*next, VariantOf(PromotionKind::Interstitial));
    // The routine outlives this call, so it gets the location by value and the promotion as a
    // shared copy.
    Start(DisplayLoaded(location, std::make_shared<const Promotion>(*next)));
}

// The game stands still meanwhile. It goes on when the server keeps silent, or the player has had enough.
Routine CrossPromoInterstitials::DisplayLoaded(std::string location,
                                               std::shared_ptr<const Promotion> promotion) {
    PictureAnswer loading = LoadCreative(*promotion);
    // Real time runs on while the game stands still, so the limit holds then too.
    double end = Clock::RealTime() + longestStop;
    bool isWaiting = true;
    while (isWaiting && !loading.IsDone()) {
        co_await NextFrame();
        isWaiting = Clock::RealTime() < end && !input.ButtonWentDown("Cancel");
    }
    if (!isWaiting) co_await EndOfFrame(); // the key is no press in the game as well
    // What counts is the answer, not why the loop ended: a picture that arrives in the very frame
    // of the time limit is still shown. One that comes later is ignored, as nothing listens to it
    // here.
    Picture picture = loading.IsDone() ? loading.Value() : nullptr;
    if (!picture) {
        Fail(location);
        co_return;
    }
    // Kept before it is shown, so that LoadCreative finds it at a later start even if the player
    // leaves the game from this screen.
    if (Mechanism::FirstInterstitialOn()) KeepCreative(*promotion, picture);
    Display(location, *promotion, picture);
}

void CrossPromoInterstitials::Display(const std::string& location, const Promotion& promotion,
                                      const Picture& picture) {
    TouchesDisableEvent.Raise();
    screen->ShowInterstitial(promotion, location, picture);
    PMLogger::Info([&] {
        return "PMCrossPromoMechanism :: TrackDisplay interstitial appid=" + promotion.app->AppId() +
               ", creativeID=" + promotion.creative.id;
    });
    ReportDisplay(promotion);
}

void CrossPromoInterstitials::Fail(const std::string& location) {
    // Display hasn't run on this path, so the event that comes before every outcome is raised
    // here.
    TouchesDisableEvent.Raise();
    Mechanism::EndFirstAd(true);
    InterstitialFailEvent.Raise(location);
}

void CrossPromoInterstitials::OnFinished(const std::string& location, const SharedApplication&) {
    cache->Forget(location);
    Mechanism::EndFirstAd(false);
    InterstitialFinishedEvent.Raise(location);
}

// Unlike Fail, this follows a Display, which has already raised TouchesDisableEvent; raising it
// here would send it twice.
void CrossPromoInterstitials::OnFailed(const std::string& location, const SharedApplication&) {
    cache->Forget(location);
    Mechanism::EndFirstAd(true);
    InterstitialFailEvent.Raise(location);
}

} // namespace PM
