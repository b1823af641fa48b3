/*
 * Follows the state of the game and the player's leaving and returning, and lets adverts,
 * reminders and the configuration react. A pause closes the stretch of play, notes the moment and
 * plans the reminders; the return opens a new stretch and cancels them. Coming back from the
 * background refreshes what has grown old and may then lead to a greeting advert, after the
 * cross-promotion campaigns are known. The conditions for that advert are partly asked again along
 * the way, because time passes between the steps.
 */
#include "pluginmanager/platform/Sessions.h"

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/PublisherConfig.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/platform/AdvertGate.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/ServerReminders.h"

namespace PM {

using namespace engine;

DESCRIBE(Sessions) {
    c.Base<Component>();
}

namespace {

constexpr std::string_view storedTime = "PM_SESSION_TIME";
constexpr float firstSessionLength = 15; // seconds

} // namespace

void Sessions::OnCreated() {
    sessionTime = preferences.GetFloat(storedTime);
    playingSince = Clock::RealTime();
}

// Dereferenced without a check, so this component needs a PlatformPluginManager beside it.
PlatformPluginManager& Sessions::Platform() const {
    return *Get<PlatformPluginManager>();
}

void Sessions::SetGameState(PM::GameState state) {
    PMBannersMechanism& banners = *Platform().bannersMechanism;
    if (state == PM::GameState::Gameplay &&
        PluginManager::GetRemoteParameter("PM_DISABLE_GAMEPLAY_STATE") == "TRUE") {
        // Gameplay is recorded as the main menu here, so IsDriving stays false and greetings are
        // not held back. The banners are told even if nothing has changed.
        gameState = PM::GameState::MainMenu;
        return banners.GameStateWasChange();
    }
    // Stores the new state and compares it with the old in one step; the same state twice does
    // nothing more.
    if (std::exchange(gameState, state) == state) return;
    banners.GameStateWasChange();
    if (state == PM::GameState::Gameplay) return;
    const Handle<IProvider>* ours = Platform().providers->Started().Find("AA");
    Handle<ICachedInterstitial> loader = ours ? As<ICachedInterstitial>(*ours) : nullptr;
    // Reached on a change to any state but gameplay. There is no loader if the adapter has not
    // started or cannot cache interstitials.
    if (!loader) return;
    loader->CacheInterstitial("save"); // for when another one fails
    PMActivityTracker::TrackBriefly(PMActivityType::CacheInterstitial, "AA");
}

float Sessions::PlayTime() const {
    // With 100 seconds counted and a return 20 seconds ago this gives 120. While the game is left
    // only the counted part remains.
    return sessionTime + (playingSince ? float(Clock::RealTime() - *playingSince) : 0);
}

void Sessions::OnApplicationPause(bool isPaused) {
    if (isPaused) {
        CountPlayTime();
        // MayAdvertGreet measures the absence from here.
        leftAt = Clock::RealTime();
        Platform().reminders->SetLocalNotifications();
    } else {
        playingSince = Clock::RealTime();
        Platform().reminders->ClearLocalNotifications();
        Platform().bannersMechanism->BannerCanBeShowed(); // what has covered the strip may have closed
    }
}

void Sessions::OnQuitting() {
    CountPlayTime();
    Platform().reminders->SetLocalNotifications();
}

// Only where rules for the first session need it.
void Sessions::CountPlayTime() {
    const PublisherConfig& remote = PublisherConfig::Instance();
    bool isNeeded = remote.noAdsInFirstSession || remote.delayBeforeFirstAd > 0;
    if (isNeeded && Platform().IsPluginManagerReady()) {
        sessionTime = PlayTime();
        preferences.SetFloat(storedTime, sessionTime);
        // 12 stored seconds and a stretch of 5 give 17, which is past the 15 and ends the first
        // session.
        if (sessionTime >= firstSessionLength) Platform().EndFirstSession();
    }
    // PlayTime has already added the running stretch to sessionTime. Without this reset, quitting
    // after a pause would count it twice.
    playingSince.reset();
}

void Sessions::OnBackFromBackground() {
    PMLogger::Info("PPM OnBackFromBackground");
    // Both refreshes and the event come before the question of an advert, so they happen even when
    // none may be shown.
    RefreshConfigIfPossible();
    RefreshCrossPromoAndIconsIfPossible();
    PluginManager::BackFromBackgroundEvent.Raise();
    if (!MayAdvertGreet()) return;
    Handle<PMCrossPromoMechanism> mechanism = PMCrossPromoMechanism::Instance();
    if (!mechanism || PMCrossPromoMechanism::IsAfterInitialization()) return HandleBackFromBackground();
    campaignsKnown = mechanism->CrossPromoAfterInitEvent.Add([this] {
        // Ends the subscription at the first event, so one return brings no more than one greeting
        // from it.
        campaignsKnown.End();
        if (!IsDriving()) HandleBackFromBackground(); // he may have gone on meanwhile
    });
}

void Sessions::RefreshConfigIfPossible() {
    TimeSpan age = Clock::LocalNow() - PublisherConfig::Instance().lastConfigRefresh;
    if (age.TotalMinutes() > Platform().mainParameters->ConfigRefreshDelay())
        Platform().mainParameters->RefreshConfig();
}

void Sessions::RefreshCrossPromoAndIconsIfPossible() {
    TimeSpan age = Clock::LocalNow() - PMCrossPromoMechanism::LastRefreshTime();
    // This age also governs the icons below, which are not loaded again before the campaigns are
    // due.
    if (age.TotalMinutes() <= Platform().mainParameters->CPRefreshTime()) return;
    if (Handle<PMCrossPromoMechanism> mechanism = PMCrossPromoMechanism::Instance())
        mechanism->RefreshConfig(PluginManager::GetRemoteParameter("PM_CROSS_PROMO_CONFIG"));
    std::string icons = PluginManager::GetRemoteParameter("INTERACTIVE_ICONS_URL");
    if (!icons.empty() && Platform().interactiveIcons)
        Platform().interactiveIcons->LoadRemoteIconsList(icons);
}

// Where an advert would disturb him.
bool Sessions::IsDriving() const {
    return gameState == PM::GameState::Gameplay &&
           PluginManager::GetRemoteParameter("PM_BCKG_ON_GAMEPLAY") != "TRUE";
}

bool Sessions::MayAdvertGreet() const {
    if (EqualsIgnoringCase(PluginManager::GetRemoteParameter("DISABLE_PM_BACKGROUND"), "TRUE")) return false;
    if (AdvertGate::AreAdsBoughtOff()) return false;
    // The absence has to be longer than the delay; one of exactly that length brings no advert.
    return !IsDriving() && Clock::RealTime() - leftAt > Platform().mainParameters->BackgroundAdDelay();
}

void Sessions::HandleBackFromBackground() {
    // The advert comes after a delay, in which another may have opened. ShowGreeting therefore
    // checks readiness and visibility itself.
    if (PluginManager::IsConfigDownloaded() && PluginManager::IsBackgroundAdActive())
        After(1, {this, &Sessions::ShowGreeting});
}

// While another advert is there, a refusal would be taken for the end of that one.
void Sessions::ShowGreeting() {
    if (!PluginManager::IsPluginManagerReady() || PluginManager::IsAdVisible()) return;
    std::string variant = PluginManager::GetLocalParameter("background_sequence");
    PluginManager::ShowAdWithVariant(variant.empty() ? "FROM_BACKGROUND" : variant);
}

} // namespace PM
