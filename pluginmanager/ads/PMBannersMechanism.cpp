/*
 * Chooses a banner from the sequence of a variant, shows it through its provider and keeps one
 * coming for as long as the game wants it. A request runs from ShowBannerWithVariant through
 * ShowNext and TryShow to ShowIn; the provider answers later, or inside the call, with its hide,
 * failure and click events. isBannerOn is the wish of the game, isBannerShowed what a provider has
 * up, isHiding that it was told to go. Two times, retryAt and rotateAt, are watched in
 * OnLateFrame. A change of banner is a hide whose event brings up the next one.
 */
#include "pluginmanager/ads/PMBannersMechanism.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/reflect/Value.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/platform/AdvertGate.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/services/PMAdTracker.h"

namespace PM {

using namespace engine;

DESCRIBE(PMBannersMechanism) {
    c.Base<Component>();
}

namespace {

constexpr std::string_view usualVariant = "DEFAULT";

void ReportBanner(const std::string& event, const std::string& tag) {
    TextMap parameters;
    parameters.Set("provider", tag);
    PluginManager::LogEvent(event, parameters);
}

// No provider counts as not our own, so its clicks are still tracked.
bool IsOwnPromotion(const Handle<IBannerProvider>& banners) {
    Handle<IProvider> provider = As<IProvider>(banners);
    return provider && provider->IsCrossPromotion();
}

} // namespace

void PMBannersMechanism::Initialize(Handle<SceneObject> parent, Handle<PlatformPluginManager> itsPlatform) {
    if (parent) Object().SetParent(parent, false);
    platform = itsPlatform;
    // Showing a banner and hearing of its end both use this, so Initialize must run before either.
    failures.emplace("BANNER");
    // If the plugin manager is ready, its settings are read now; the event serves later changes
    // and a later start.
    if (PluginManager::IsPluginManagerReady()) SetConfiguration();
    PlatformPluginManager::ConfigurationWasChangedEvent.Add(this, &PMBannersMechanism::SetConfiguration);
}

// An empty setting keeps the value in force. One that is no number gives the usual pause for the
// retry, but 0 for the rotation, which turns it off.
void PMBannersMechanism::SetConfiguration() {
    std::string retry = PluginManager::GetRemoteParameter("PM_BANNER_TRY_AGAIN_TIME");
    if (!retry.empty()) retrySeconds = NumberIn(retry).value_or(usualRetrySeconds);
    std::string rotation = PluginManager::GetRemoteParameter("PM_BANNER_SEQUENCE_DELAY");
    if (!rotation.empty()) rotationSeconds = NumberIn(rotation).value_or(0);
}

void PMBannersMechanism::AddProvider(const std::string& tag, Handle<IBannerProvider> provider) {
    // One provider may stand under several tags. It is looked for before the new entry goes in,
    // and followed once only, as otherwise each of its events would be handled twice.
    bool isKnown = std::ranges::any_of(banners, [&](const auto& entry) { return entry.second == provider; });
    banners.Set(tag, provider);
    if (isKnown) return;
    provider->BannerHideEvent.Add(this, &PMBannersMechanism::OnBannerHide);
    provider->BannerIsNotShownEvent.Add(this, &PMBannersMechanism::OnBannerIsNotShown);
    provider->ClickOnBannerEvent.Add(this, &PMBannersMechanism::OnClick);
}

void PMBannersMechanism::RemoveProvider(const std::string& tag) {
    // Comes before the erasing, because HideActual finds the provider by its tag in banners.
    EndStripOf(tag);
    banners.Erase(tag);
}

void PMBannersMechanism::EndStripOf(const std::string& tag) {
    if (!isBannerShowed || actualBanner->Name() != tag) return;
    // While the game wants a banner, the hide event then brings up another in place of this one.
    isRotating = isBannerOn;
    HideActual();
}

void PMBannersMechanism::ClearSequences() {
    sequences.Clear();
}

void PMBannersMechanism::AddSequence(const std::string& variant, std::shared_ptr<AdSequenceReader> sequence) {
    sequences.Set(variant, std::move(sequence));
}

void PMBannersMechanism::ShowBanner(BannerPosition position) {
    ShowBannerWithVariant(std::string(usualVariant), position);
}

void PMBannersMechanism::ShowBannerWithVariant(const std::string& variant, BannerPosition position) {
    // The last value is when the retry was set: with retryAt at 130 and a pause of 30 it reads
    // 100. It is -1 when no retry is waiting.
    PMLogger::Info([&] {
        return Format("PMBannersMechanism : ShowBannerWithVariant : {0} : {1} : <isBannerOn={2}> : "
                      "<isBannerShowed={3}> : <lastTime={4}>",
                      variant, Value::Of(position).ToText(), isBannerOn, isBannerShowed,
                      retryAt ? *retryAt - retrySeconds : -1.0);
    });
    if (isBannerOn && retryAt) return; // it shows the banner
    actualVariant = variant;
    actualPosition = position;
    isBannerOn = true;
    if (!platform->advertGate->IsShowingBannerPossible()) {
        // One that is on its way out makes room for this one.
        if (!isBannerShowed || isHiding) RetryLater();
        return;
    }
    // Rotation is off until a banner has been shown, so a hide event that comes during the attempt
    // doesn't start another one.
    isRotating = false;
    auto* sequence = sequences.Find(variant);
    // A variant without a sequence of its own uses DEFAULT. With neither, the known names are
    // logged and nothing is tried.
    if (!sequence) sequence = sequences.Find(usualVariant);
    if (!sequence) {
        for (const auto& [known, entries] : sequences) PMLogger::Info("BANNER VARIANT " + known);
        return;
    }
    std::shared_ptr<AdSequenceReader> kept = *sequence; // a new configuration may come meanwhile
    if (!ShowNext(*kept)) return RetryLater();
    if (rotationSeconds <= 0) return;
    isRotating = true;
    // With a delay of 30, a banner shown at 100 is due for a change at 130. The next one passes
    // through here as well and sets its own time.
    rotateAt = Clock::RealTime() + rotationSeconds;
}

bool PMBannersMechanism::ShowNext(AdSequenceReader& sequence) {
    sequence.SortByPriorities();
    // The bound ends the search when no entry can be shown: a sequence of 3 gets 5 tries, then the
    // caller plans a retry.
    for (int left = sequence.Count() + 2; left > 0; --left) {
        if (TryShow(sequence.GetNextAd())) return true;
    }
    return false;
}

// It counts as shown before its network is asked, because it may have failed when the call returns.
bool PMBannersMechanism::TryShow(const SharedAd& ad) {
    const Handle<IBannerProvider>* found = banners.Find(ad->Name());
    // An unknown tag, an empty handle, a disabled provider or a banned one is passed over before
    // any state changes.
    if (!found || !*found || !(*found)->isBannerEnable || failures->IsAdBanned(ad->Name())) return false;
    // A copy, because found points into banners, which might change while the network is being
    // called.
    Handle<IBannerProvider> provider = *found;
    SharedAd previous = std::exchange(actualBanner, ad);
    isBannerShowed = true;
    isHiding = false;
    PMActivityTracker::StartTrackPluginActivityAndGetId(PMActivityType::ShowBanner, ad->Name());
    if (!ShowIn(provider, *ad, actualPosition)) {
        PMActivityTracker::StopTrackPluginActivity(PMActivityType::ShowBanner, ad->Name());
        // A refusal within the call puts the earlier entry back, so later events aren't laid to a
        // banner that never came.
        actualBanner = previous;
        isBannerShowed = false;
        return false;
    }
    ad->AdShowed();
    if (IsOwnPromotion(provider)) return true; // it reports for itself
    platform->adTracker->TrackRequest(ad->Name(), PMAdType::Banner, "", ad->Variant(), "");
    platform->adTracker->TrackDisplay(ad->Name(), PMAdType::Banner, "", ad->Variant(), "");
    return true;
}

bool PMBannersMechanism::ShowIn(const Handle<IBannerProvider>& provider, const Ad& ad,
                                BannerPosition position) {
    auto withLocations = As<ILocationBannersProvider>(provider);
    // A percentage of 0 or less goes to the location every time. With 0.3, a draw of 0.2 goes
    // there, while 0.7 falls through to the calls below.
    bool isForLocation = withLocations && !ad.Location().empty() &&
                         (ad.Percentage() <= 0 || Random::Shared().Value() < ad.Percentage());
    if (isForLocation) {
        if (!withLocations->ShowBannerWithLocation(ad.Location(), position)) return false;
        PMLogger::Info([&] { return "BANNER SHOWED " + ad.Name(); });
        ReportBanner("ShowBanner", ad.Name());
        return true;
    }
    auto withShares = As<IPercentageAds>(provider);
    if (withShares && ad.Percentage() > 0) return withShares->ShowPercentageBanner(ad.Percentage(), position);
    return provider->ShowBanner(position);
}

// Null when no banner was chosen yet, or when its tag has been removed since.
Handle<IBannerProvider> PMBannersMechanism::ActualProvider() const {
    const Handle<IBannerProvider>* found = actualBanner ? banners.Find(actualBanner->Name()) : nullptr;
    return found ? *found : nullptr;
}

// The event doesn't say who sent it, so it is taken for the actual banner. A banner that came up
// and went lifts the ban on its tag. isBannerShowed must be down before BannerCanBeShowed, which
// would otherwise refuse.
void PMBannersMechanism::OnBannerHide() {
    if (!actualBanner) return;
    failures->UnBanAd(actualBanner->Name());
    PMActivityTracker::StopTrackPluginActivity(PMActivityType::ShowBanner, actualBanner->Name());
    PMLogger::Info(
        [&] { return Format("PMBannerMechanism :: OnBannerHide :: tryReloadBanner={0}", isRotating); });
    isBannerShowed = isHiding = false;
    if (isRotating) BannerCanBeShowed();
}

void PMBannersMechanism::OnBannerIsNotShown() {
    if (!actualBanner) return;
    PMLogger::Info([&] { return "PMBannerMechanism FAIL WITH BANNER, ACTUAL=>" + actualBanner->Name(); });
    // The ban makes TryShow pass over this tag, and the next attempt waits for the retry time
    // instead of following at once.
    failures->BanAd(actualBanner->Name());
    PMActivityTracker::StopTrackPluginActivity(PMActivityType::ShowBanner, actualBanner->Name());
    isBannerShowed = isHiding = false;
    RetryLater();
}

void PMBannersMechanism::OnClick(const std::string& tag) {
    ReportBanner("ClickBanner", tag);
    // An own promotion reports its clicks itself; tracking it here would count them twice.
    if (!actualBanner || IsOwnPromotion(ActualProvider())) return;
    platform->adTracker->TrackClick(actualBanner->Name(), PMAdType::Banner, "", actualBanner->Variant(), "");
}

void PMBannersMechanism::HideBanner() {
    PMLogger::Info(
        [&] { return Format("PMBannersMechanism : HideBanner : {0} : {1}", isBannerOn, isBannerShowed); });
    // Takes back the wish too, so neither the hide event nor a retry that comes due shows a banner
    // again.
    isBannerOn = isRotating = false;
    HideActual();
}

// Unlike HideBanner it leaves isBannerOn up, so BannerCanBeShowed can bring the banner back with
// the same variant and position.
void PMBannersMechanism::HideBannerIfShowed() {
    PMLogger::Info([&] {
        return Format("PMBannersMechanism : HideBannerIfShowed : {0} : {1}", isBannerOn, isBannerShowed);
    });
    isRotating = false;
    HideActual();
}

void PMBannersMechanism::HideActual() {
    Handle<IBannerProvider> provider = ActualProvider();
    if (!provider || !isBannerShowed) return;
    // Set before the call, because a provider may raise its hide event inside it, as
    // OlvexAdsProvider does. Set afterwards, it would stay up after OnBannerHide had cleared it.
    isHiding = true;
    provider->HideBanner();
}

void PMBannersMechanism::ReloadBanner() {
    PMLogger::Info([&] {
        return Format("PMBannersMechanism : ReloadBanner : {0} : {1} : {2}", isBannerOn, isBannerShowed,
                      isRotating);
    });
    // Only hides; the new banner is shown by OnBannerHide, which finds isRotating still up.
    if (isRotating) HideActual();
}

void PMBannersMechanism::BannerCanBeShowed() {
    PMLogger::Info([&] {
        return Format("PMBannersMechanism : BannerCanBeShowed : {0} : {1}", isBannerOn, isBannerShowed);
    });
    // A banner on its way out counts as gone, so its successor needn't wait for the hide event.
    if (isBannerOn && (!isBannerShowed || isHiding)) ShowBannerWithVariant(actualVariant, actualPosition);
}

void PMBannersMechanism::GameStateWasChange() {}

void PMBannersMechanism::RetryLater() {
    retryAt = Clock::RealTime() + retrySeconds;
}

// Strips change and come back while the player is not driving.
void PMBannersMechanism::OnLateFrame() {
    if (!retryAt && !rotateAt) return;
    double now = Clock::RealTime();
    // Times that run out during play are kept, not dropped: a retry due at 50 in a drive that ends
    // at 80 is made in the first frame after it.
    if (PluginManager::GetGameState() == GameState::Gameplay) return;
    if (rotateAt && now >= *rotateAt) {
        // Cleared before the reload: if the provider raises its hide event at once, the next
        // banner sets a new time inside that call, and clearing it afterwards would end the
        // rotation.
        rotateAt.reset();
        ReloadBanner();
    }
    if (retryAt && now >= *retryAt) {
        // Has to be cleared first, as ShowBannerWithVariant returns at once while a retry is
        // waiting.
        retryAt.reset();
        PMLogger::Info("PMBannerMechanism :: TryShowBannerAgain");
        if (isBannerOn) ShowBannerWithVariant(actualVariant, actualPosition);
    }
}

} // namespace PM
