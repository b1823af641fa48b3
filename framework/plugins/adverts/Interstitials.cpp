/*
 * Decides whether a requested interstitial may be shown, has the plug-in display it and reports
 * how it ended. Show passes a request through Admit and keeps it in current; the plug-in's hide or
 * fail event then runs OnEnded, which empties current and so lets the next request in. Without a
 * configuration from Initialize, Show answers false and Cache does nothing.
 */
#include "framework/plugins/adverts/Interstitials.h"

#include "engine/base/Culture.h"
#include "engine/base/Guarded.h"
#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/plugins/adverts/AdvertsService.h"

namespace Nembrio::Advertisements {

using namespace engine;

namespace {

Plugins::IInterstitial& InterstitialPlugin() {
    return Core::Plugins()->Ads().Interstitial();
}

// A remote parameter goes before the configuration.
std::uint32_t IntervalOf(const InterstitialConfig& advert) {
    // An advert with the key "level_end" looks up "LEVEL_END_INTERVAL". The invariant culture
    // keeps this independent of the player's language.
    std::string key = Culture::Invariant().Upper(advert.key + "_interval");
    std::optional<std::int32_t> remote = ParseInt(Core::Plugins()->Config().GetParameter(key));
    // A remote 0 is a value too: it replaces the configured interval and lifts the limit.
    return remote ? std::uint32_t(*remote) : advert.interval;
}

} // namespace

void Interstitials::Initialize(Ref<AdvertsConfigNode> node) {
    // Until Deinitialize clears config, a second call has no effect; it would otherwise subscribe
    // again and handle each plug-in event twice.
    if (config) return;
    config = std::move(node);
    Plugins::IInterstitial& plugin = InterstitialPlugin();
    for (const InterstitialConfig& advert : config->interstitials.configs) plugin.Cache(advert.pmVariant);

    pluginEvents.push_back(
        plugin.InterstitialWillShow.Add([this](const std::string& variant) { OnWillShow(variant); }));
    pluginEvents.push_back(plugin.InterstitialHide.Add([this](const std::string& variant) {
        Log::InfoFormat("InterstitialOnInterstitialHide {0}", variant);
        OnEnded(true);
    }));
    pluginEvents.push_back(plugin.InterstitialShowFail.Add([this](const std::string& variant) {
        Log::InfoFormat("InterstitialOnInterstitialShowFail {0}", variant);
        OnEnded(false);
    }));
}

// The request in progress is dropped without calling its callback. callCounts stays, so the
// counting goes on after another Initialize.
void Interstitials::Deinitialize() {
    pluginEvents.clear();
    current.reset();
    config = nullptr;
}

void Interstitials::Show(const std::string& key, Callback callback) {
    Log::InfoFormat("Interstitials.Show {0}", key);
    const InterstitialConfig* advert = Admit(key);
    if (!advert) {
        if (callback) callback(false);
        return;
    }
    Log::InfoFormat("Display interstitial '{0}'", key);
    // Stored before the plug-in is called, so that an event raised during ShowCached already finds
    // its request.
    current = Request{*advert, std::move(callback)};
    InterstitialPlugin().Cache(advert->pmVariant);
    InterstitialPlugin().ShowCached(advert->pmVariant);
}

const InterstitialConfig* Interstitials::Admit(const std::string& key) {
    if (!config) return nullptr;
    const InterstitialConfig* advert = FindAdvert(config->interstitials.configs, key);
    // The interval test counts the request, so it comes after the lock and the lookup: blocked or
    // unknown requests don't use up a turn. One refused because of current has been counted.
    if (allAdverts.IsLocked()) {
        Log::WarningFormat("Cannot show interstitial '{0}', displaying adverts is blocked", key);
    } else if (!advert) {
        Log::WarningFormat("Interstitials '{0}' is not configured", key);
    } else if (!IsIntervalValid(*advert)) {
        Log::InfoFormat("Cannot show interstitial '{0}'. Interval of '{1}' was not yet reached.", key,
                        advert->interval);
    } else if (current) {
        Log::InfoFormat(
            "Cannot show interstitial '{0}'. Another show interstitial is currently being processed.", key);
    } else {
        return advert;
    }
    return nullptr;
}

bool Interstitials::IsIntervalValid(const InterstitialConfig& advert) {
    std::uint32_t interval = IntervalOf(advert);
    // With an interval of 3, calls 1 and 2 are refused, 3 is shown, and 6 is next. An interval of
    // 0 ends the test early, which avoids a division by zero and counts nothing.
    return interval == 0 || ++callCounts[advert.key] % interval == 0;
}

void Interstitials::Cache(const std::string& key) {
    if (!config || allAdverts.IsLocked()) return;
    const InterstitialConfig* advert = FindAdvert(config->interstitials.configs, key);
    if (!advert) return;
    Log::InfoFormat("Cache interstitial '{0}'", key);
    InterstitialPlugin().Cache(advert->pmVariant);
}

void Interstitials::OnWillShow(const std::string& variant) {
    Log::InfoFormat("InterstitialOnInterstitialWillShow '{0}'", variant);
    // ShowActivity runs only when the flag was still false, so a repeated announcement doesn't add
    // a second one for OnEnded to undo.
    if (!std::exchange(isBlockingGame, true)) AdvertsService::ShowActivity(false);
    WillShow.Raise(current ? current->advert.key : "");
}

// An advert may fail before it was announced, and its callback may ask for the next.
void Interstitials::OnEnded(bool wasShown) {
    std::optional<Request> ended = std::exchange(current, std::nullopt);
    if (std::exchange(isBlockingGame, false)) AdvertsService::HideActivity(false);
    if (ended) InterstitialPlugin().Cache(ended->advert.pmVariant);
    // The callback hears the outcome before the listeners of Hidden or ShowFailed. An end without
    // a request still raises the event, with an empty key.
    if (ended && ended->callback)
        Guarded("the callback of an interstitial", [&] { ended->callback(wasShown); });
    (wasShown ? Hidden : ShowFailed).Raise(ended ? ended->advert.key : "");
}

} // namespace Nembrio::Advertisements
