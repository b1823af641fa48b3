/*
 * Loads interstitials ahead of need and answers whether one is loaded. A requested variant is
 * remembered, its sequence is walked, and partners are asked until two of them have an advert or
 * are fetching one. When a partner starts, the walk is repeated for the remembered variants. The
 * semafor holds back partners that were asked too often without success.
 */
#include "pluginmanager/platform/InterstitialCache.h"

#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/platform/AdvertGate.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM {

using namespace engine;

DESCRIBE(InterstitialCache) {
    c.Base<Component>();
}

void InterstitialCache::OnCreated() {
    semafor.emplace("INTERSTITIAL", 3);
}

PlatformPluginManager& InterstitialCache::Platform() const {
    return *Get<PlatformPluginManager>();
}

void InterstitialCache::CacheAdWithVariant(const std::string& variant) {
    Consents::NoteMissing();
    requested.insert(variant);
    Load(variant);
}

void InterstitialCache::PartnerHasStarted() {
    for (const std::string& variant : requested) Load(variant);
}

void InterstitialCache::Load(const std::string& variant) {
    if (AdvertGate::AreAdsBoughtOff()) return PMLogger::Info("After Buying Inapp cache is disabled");
    SharedSequence sequence = Platform().mainParameters->GetVariant(variant);
    if (!sequence) return;
    sequence->SortByPriorities();
    // Counts partners that are loaded or have just been asked. With A loaded, B banned and C not
    // asked yet, A and C make 2 while B adds nothing, so a fourth partner is not asked.
    int ready = 0;
    for (int i = 0; i < sequence->Count(); ++i) {
        SharedAd ad = sequence->GetNextAd();
        if (ready == 2) return;
        if (LoadWith(*ad)) ++ready;
    }
}

bool InterstitialCache::LoadWith(const Ad& ad) {
    Loader loader = LoaderOf(ad, "CacheAd");
    if (!loader) return false;
    // Looked at before the ban, so that a partner whose advert has arrived after all is freed
    // again. In the other order a banned one would stay passed over.
    if (loader->IsInterstitialCached()) {
        UnBanAd(ad);
        return true;
    }
    if (semafor->IsAdBanned(ad.Name())) {
        PMLogger::Info([&] {
            return "IsCacheAvailable :: provider " + ad.Name() +
                   " is blocked, to manny time try cache without success ";
        });
        return false;
    }
    loader->CacheInterstitial(ad.Variant());
    PMActivityTracker::TrackBriefly(PMActivityType::CacheInterstitial, ad.Name());
    // Noted with each request, before its outcome is known. A later call that finds the advert
    // loaded takes it back.
    semafor->BanAd(ad.Name());
    return true;
}

InterstitialCache::Loader InterstitialCache::LoaderOf(const Ad& ad, const std::string& asker) const {
    Handle<IProvider> provider = (*Platform().providers)[ad.Name()];
    Loader loader = As<ICachedInterstitial>(provider);
    if (!loader) {
        PMLogger::Info([&] {
            return asker + " :: " +
                   (provider ? "provider " + ad.Name() + " doesn't implement "
                             : "adsProviders don't contains ad with name " + ad.Name());
        });
    }
    return loader;
}

bool InterstitialCache::IsAdCached(const Ad& ad) {
    Loader loader = LoaderOf(ad, "IsAdCached");
    return loader && loader->IsInterstitialCached();
}

// Only looks and starts no loading. Without a sequence the answer is false.
bool InterstitialCache::IsAdCached(const std::string& variant) {
    Consents::NoteMissing();
    SharedSequence sequence = Platform().mainParameters->GetVariant(variant);
    for (int i = 0; sequence && i < sequence->Count(); ++i) {
        if (IsAdCached(*(*sequence)[i])) return true;
    }
    return false;
}

} // namespace PM
