#include "pluginmanager/crosspromo/CrossPromoInterstitials.h"

#include "engine/device/Preferences.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/crosspromo/CreativeDownload.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/crosspromo/PromotionReports.h"
#include "pluginmanager/toolkit/PMNewResourceManager.h"

namespace PM {

using namespace engine;

using Mechanism = PMCrossPromoMechanism;

DESCRIBE(CrossPromoInterstitials) {
    c.Base<Component>();
}

namespace {

// Names the stored picture, and the preference that holds the address from which it came.
std::string StoredTag(const Promotion& promotion) {
    return "PMCPFIRST_" + promotion.app->AppId();
}

} // namespace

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
    if (Mechanism::FirstInterstitialOn() && LoadStored(location, *next)) return;
    DownloadCreative(*next).Then(this, [=, this](const PictureAnswer& answer) {
        const Picture& picture = answer.Value();
        if (!picture) return Fail(location);
        if (Mechanism::FirstInterstitialOn()) Store(*next, picture);
        Display(location, *next, picture);
    });
}

// False when there is none, or the document or the screen wants another one by now.
bool CrossPromoInterstitials::LoadStored(const std::string& location, const Promotion& promotion) {
    std::string tag = StoredTag(promotion);
    if (!PMNewResourceManager::IsResourceExist(tag) || preferences.GetText(tag) != promotion.creative.link)
        return false;
    stored.Load(tag, [=, this](const Picture& picture) {
        picture ? Display(location, promotion, picture) : Fail(location);
        stored.Release();
    });
    return true;
}

void CrossPromoInterstitials::Store(const Promotion& promotion, const Picture& picture) {
    std::string tag = StoredTag(promotion);
    if (PMNewResourceManager::AddResourceAsObject(PMNResourceType::Texture, tag, picture))
        preferences.SetText(tag, promotion.creative.link);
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
