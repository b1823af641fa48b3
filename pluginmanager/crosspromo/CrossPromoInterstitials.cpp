#include "pluginmanager/crosspromo/CrossPromoInterstitials.h"

#include "pluginmanager/common/PMLogger.h"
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
        CreativeCache::Loaded taken = *ready;
        return Display(location, taken.promotion, taken.picture);
    }
    PMCrossPromoCampaign* campaign = Mechanism::Instance()->Campaign(location);
    std::optional<Promotion> next = campaign ? campaign->GetNext(PromotionKind::Interstitial) : std::nullopt;
    if (!next) return Fail(location);
    ReportRequest(*next, VariantOf(PromotionKind::Interstitial));
    LoadCreative(*next).Then(this, [=, this](const PictureAnswer& answer) {
        const Picture& picture = answer.Value();
        if (!picture) return Fail(location);
        if (Mechanism::FirstInterstitialOn()) KeepCreative(*next, picture);
        Display(location, *next, picture);
    });
}

void CrossPromoInterstitials::Display(const std::string& location, const Promotion& promotion,
                                      const Picture& picture) {
    TouchesDisableEvent.Raise();
    screen->ShowInterstitial(promotion, location, picture);
    ReportDisplay(promotion);
}

void CrossPromoInterstitials::Fail(const std::string& location) {
    TouchesDisableEvent.Raise();
    Mechanism::EndFirstAd(true);
    InterstitialFailEvent.Raise(location);
}

void CrossPromoInterstitials::OnFinished(const std::string& location, const SharedApplication&) {
    cache->Forget(location);
    Mechanism::EndFirstAd(false);
    InterstitialFinishedEvent.Raise(location);
}

void CrossPromoInterstitials::OnFailed(const std::string& location, const SharedApplication&) {
    cache->Forget(location);
    Mechanism::EndFirstAd(true);
    InterstitialFailEvent.Raise(location);
}

} // namespace PM
