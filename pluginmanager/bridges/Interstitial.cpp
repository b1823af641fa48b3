/*
 * Requests interstitials and turns PluginManager's events into those of the game's interface.
 * Begin opens a record for the advert, later events fill in provider and click, and the end moves
 * it to lastShown. A failure discards it instead. One record is kept at a time, so a new request
 * replaces the one before.
 */
#include "pluginmanager/bridges/Interstitial.h"

#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

void Interstitial::Initialize() {
    Follow(PluginManager::InterstitialWillShowEvent, [this] { OnWillShow(); });
    Follow(PluginManager::InterstitialDisplayedEvent, [this](const std::string& provider) {
        // Events may arrive when no advert was requested here, so the record is checked first.
        if (current) current->providerId = provider;
    });
    Follow(PluginManager::InterstitialClickedEvent, [this](const std::string&) {
        if (current) current->wasClicked = true;
    });
    Follow(PluginManager::AdFailEvent, [this] { OnFailed(); });
    Follow(PluginManager::EndOfAdEvent, [this] { OnEnded(); });
}

void Interstitial::Show(const std::string& variant) {
    // Comes before the request, so that events raised during it already find the record.
    Begin(variant);
    PluginManager::ShowAdWithVariant(variant);
}

void Interstitial::ShowCached(const std::string& variant) {
    Begin(variant);
    PluginManager::ShowCachedAdWithVariant(variant);
}

void Interstitial::Begin(const std::string& variant) {
    shownVariant = variant;
    current = std::make_shared<AdInfo>(variant);
    bool nobodyWillAnswer = !PluginManager::Instance();
    // Without a manager neither end nor failure would come, so the failure is raised here, one
    // frame later.
    if (nobodyWillAnswer) InNextFrame([this] { OnFailed(); });
}

void Interstitial::Cache(const std::string& variant) {
    PluginManager::CacheAdWithVariant(variant);
}

void Interstitial::ShowMoreGames() {
    PluginManager::ShowMoreGames();
}

bool Interstitial::IsMoreGamesAvailable() const {
    return PluginManager::IsFunctionalityEnable(PMFunctionality::MoreGames);
}

void Interstitial::OnWillShow() {
    isShown = true;
    InterstitialWillShow.Raise(std::string(shownVariant)); // a handler may ask for another
}

void Interstitial::OnEnded() {
    // Moved before the event, so handlers find the finished advert in lastShown.
    lastShown = std::exchange(current, nullptr);
    isShown = false;
    InterstitialHide.Raise(std::string(shownVariant));
}

void Interstitial::OnFailed() {
    // Leaves lastShown as it was, since this advert did not run to its end.
    current = nullptr;
    isShown = false;
    InterstitialShowFail.Raise(std::string(shownVariant));
}

} // namespace PM::CoreModule
