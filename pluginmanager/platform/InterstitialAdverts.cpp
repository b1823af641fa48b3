/*
 * Shows full-screen adverts by walking a sequence of entries until a partner accepts one, and
 * handles how that advert ends. Each request raises the will-show event, asks the gate, resets the
 * state of the request and tries the entries through Ask, which blocks shown while an advert is
 * up. Partners later report through EndOfAd or AdFail, which release that block. A failure may
 * bring up a replacement, and the game hears of it only if none comes. The fields lastAd,
 * failures, isCachedAd and isMoreGames carry the request from its start to those reports.
 */
#include "pluginmanager/platform/InterstitialAdverts.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/base/Text.h"
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/config/PublisherConfig.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/platform/AdvertGate.h"
#include "pluginmanager/platform/InterstitialCache.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/Sessions.h"
#include "pluginmanager/services/PMAdTracker.h"

namespace PM {

using namespace engine;

DESCRIBE(InterstitialAdverts) {
    c.Base<Component>();
}

namespace {

// An entry that stands in for one that has failed.
SharedAd SaveAd(std::string_view tag) {
    auto placement = std::make_shared<AdPlacement>();
    placement->variant = "save";
    return std::make_shared<Ad>(tag, placement);
}

void ReportShown(const std::string& variant, const Ad& ad) {
    TextMap parameters;
    parameters.Set("variant", variant);
    parameters.Set("AD", ad.Name());
    PluginManager::LogEvent("SHOW_INTERSTITIAL", parameters);
}

} // namespace

SharedAd InterstitialAdverts::LastAd() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform ? platform->interstitials->lastAd : std::make_shared<Ad>("Empty");
}

void InterstitialAdverts::OnCreated() {
    // EndOfAd, AdFail and the log messages read the name of lastAd without a null check, so an
    // entry must exist before the first advert.
    lastAd = std::make_shared<Ad>("");
}

PlatformPluginManager& InterstitialAdverts::Platform() const {
    return *Get<PlatformPluginManager>();
}

void InterstitialAdverts::ShowAdIfPossible() {
    // The sequence is that of the STANDARD variant, but the statistics event carries the name
    // AD_SEQUENCE.
    ShowNext(Platform().mainParameters->GetVariant("STANDARD"), "AD_SEQUENCE", false);
}

void InterstitialAdverts::ShowAdWithVariant(const std::string& variant, bool alwaysShow) {
    ShowNext(Platform().mainParameters->GetVariant(variant), variant, alwaysShow);
}

void InterstitialAdverts::ShowNext(const Sequence& sequence, const std::string& name, bool alwaysShow) {
    Consents::NoteMissing();
    // Raised before the gate is asked, so listeners hear of refused requests too. The failure
    // event from Fail then answers them.
    PluginManager::InterstitialWillShowEvent.Raise();
    if (!Platform().advertGate->IsShowingAdsPossible(PMFunctionality::Interstitials, false, alwaysShow))
        return Fail();
    // Comes after the gate, so a refused request leaves the state of an advert that is still up
    // untouched.
    Begin(false);
    SharedAd ad = TryEach(sequence, &InterstitialAdverts::TryInvokeAd);
    if (!ad) return Fail();
    ReportShown(name, *ad);
}

void InterstitialAdverts::ShowCachedAdWithVariant(const std::string& variant) {
    Consents::NoteMissing();
    PluginManager::InterstitialWillShowEvent.Raise();
    if (!Platform().advertGate->IsShowingAdsPossible(PMFunctionality::Interstitials)) return Fail();
    Begin(true);
    Sequence sequence = Platform().mainParameters->GetVariant(variant);
    // A variant may have no sequence. TryEach treats that as nothing to try, so only the sorting
    // needs the check.
    if (sequence) sequence->SortByPriorities();
    if (SharedAd ad = TryEach(sequence, &InterstitialAdverts::TryInvokeCachedAd))
        return ReportShown(variant, *ad);
    // When no cached entry was accepted, one of our own may still step in, but only if it is
    // cached as well. It is not reported as a shown interstitial.
    if (!IsOurOwnTheSave() || !TryInvokeCachedAd(SaveAd("AA"))) Fail();
}

void InterstitialAdverts::ShowMoreGames() {
    PluginManager::InterstitialWillShowEvent.Raise();
    if (!Platform().advertGate->IsShowingAdsPossible(PMFunctionality::MoreGames, true)) return Fail();
    Platform().adTracker->TrackShowMG(PMAdType::MoreGames);
    PMLogger::Info("ShowMoreGames");
    Begin(false);
    // Must follow Begin, which clears the flag. AdFail reads it so as not to replace a failed
    // more-games page with an ordinary advert.
    isMoreGames = true;
    if (!TryEach(Platform().mainParameters->MoreGamesSequence(), &InterstitialAdverts::TryInvokeMoreGames))
        Fail();
}

void InterstitialAdverts::TryShowFirstAd() {
    if (!std::exchange(isFirst, false)) return;
    bool isWanted = PluginManager::GetParameter("PM_CP_START_ON") != "TRUE" &&
                    PluginManager::GetRemoteParameter("PM_AD_ON_START") == "TRUE";
    if (isWanted) PMLogger::Info("PlatformPluginManager :: TryShowFirstAd :: Showing New AD");
}

void InterstitialAdverts::Begin(bool withCachedAd) {
    isCachedAd = withCachedAd;
    isMoreGames = false;
    // Counts failures within one request, so that TryShowSaveAd can limit its replacements.
    // Replacements do not pass through here and so do not reset it.
    failures = 0;
}

// Answers the one that was accepted. Each entry gets its turn, and two of them a second one.
SharedAd InterstitialAdverts::TryEach(Sequence sequence, Attempt attempt) {
    // The bound ends the walk when all partners refuse. A sequence of three entries gets at most
    // five tries, and a null one gets none.
    for (int left = sequence ? sequence->Count() + 2 : 0; left > 0; --left) {
        SharedAd ad = sequence->GetNextAd();
        if ((this->*attempt)(ad)) return ad;
    }
    return nullptr;
}

bool InterstitialAdverts::TryInvokeAd(const SharedAd& ad) {
    // Set before the partner is asked, because EndOfAd or AdFail may run inside that call and both
    // read lastAd. A refusal puts the previous entry back.
    SharedAd previous = std::exchange(lastAd, ad);
    if (!Ask(ad, &PlatformPluginManager::TryShowAd)) {
        lastAd = previous;
        return false;
    }
    // The advert may have ended during the call, which releases shown, or have failed and been
    // replaced, which changes lastAd. In both cases its tracking has already been stopped, and
    // starting it now would leave an activity that no later report ends.
    bool hasEnded = !shown.IsBlocked() || lastAd != ad;
    if (!hasEnded)
        PMActivityTracker::StartTrackPluginActivityAndGetId(PMActivityType::ShowInterstitial, ad->Name());
    return true;
}

bool InterstitialAdverts::TryInvokeCachedAd(const SharedAd& ad) {
    // Returning false for an entry that is not cached lets TryEach go on to the next one without
    // asking its partner.
    if (!Platform().interstitialCache->IsAdCached(*ad)) {
        PMLogger::Info([&] { return "TryInvokeCachedAd :: provider " + ad->Name() + " is not cached "; });
        return false;
    }
    Platform().interstitialCache->UnBanAd(*ad);
    return TryInvokeAd(ad);
}

bool InterstitialAdverts::TryInvokeMoreGames(const SharedAd& ad) {
    PMLogger::Info([&] { return "TryInvokeMoreGames: " + ad->Name(); }, LogPriority::Low);
    return Ask(ad, &PlatformPluginManager::TryShowMoreGames);
}

// It counts before its partner is asked, because it may have ended when the call returns.
bool InterstitialAdverts::Ask(const SharedAd& ad, Show show) {
    if (!Platform().providers->ContainsKey(ad->Name())) {
        PMLogger::Info(
            [&] { return "TryInvokeAd :: adsProviders don't contains ad with name " + ad->Name(); });
        return false;
    }
    shown.Block();
    // Starts as false, so a partner call that does not get as far as an answer counts as a refusal
    // and the block above is taken back.
    bool isAccepted = false;
    Guarded("The advert of " + ad->Name(), [&] { isAccepted = (Platform().*show)(ad); });
    if (!isAccepted) {
        shown.Unblock();
        PMLogger::Info([&] { return "TryInvokeAd :: impossible to show ad with name " + ad->Name(); });
        return false;
    }
    // Taken when the partner accepts, so SecondsSinceLastAd counts from there and not from the end
    // of the advert. Refused tries do not touch it.
    lastTime = Clock::RealTime();
    PMLogger::Info([&] { return "TRY SHOW AD " + ad->Name(); });
    return true;
}

void InterstitialAdverts::EndOfAd() {
    PMActivityTracker::StopTrackPluginActivity(PMActivityType::ShowInterstitial, lastAd->Name());
    // Released before the event, so a handler that starts the next advert does not find this one
    // still counted.
    shown.Unblock();
    PMLogger::Info("PM OnEndOfAd");
    PluginManager::EndOfAdEvent.Raise();
    Platform().bannersMechanism->BannerCanBeShowed();
}

void InterstitialAdverts::AdFail() {
    PMActivityTracker::StopTrackPluginActivity(PMActivityType::ShowInterstitial, lastAd->Name());
    if (PMCrossPromoMechanism::TakeCancelFail()) { // that of the start, which is not counted
        PMLogger::Info("Cancel Fail, after start CP");
        return Fail();
    }
    // Nothing is counted as shown, so this is a late or repeated report. It raises no event and
    // does not release a block that is not held.
    if (!shown.IsBlocked()) return;
    // Released before a replacement is tried, because Ask takes a new block for it.
    shown.Unblock();
    bool mayBeReplaced = !isMoreGames && PluginManager::GetGameState() != PM::GameState::Gameplay;
    // The failure event is held back when a replacement is accepted, so the game then waits for
    // the outcome of that one.
    if (!mayBeReplaced || !TryShowSaveAd()) Fail();
}

// The strip was hidden for an advert that does not come.
void InterstitialAdverts::Fail() {
    Platform().bannersMechanism->BannerCanBeShowed();
    PMLogger::Info("PM OnAdFail");
    PluginManager::AdFailEvent.Raise();
}

bool InterstitialAdverts::IsOurOwnTheSave() const {
    // On by default: only the value FALSE, in any case of letters, turns it off, and a missing
    // parameter leaves it on.
    return !EqualsIgnoringCase(PluginManager::GetRemoteParameter("PM_SAVE_CP"), "FALSE");
}

// In place of one that has failed on screen: one of our own promotion, or one walk over the sequence for such
// cases, or else two networks by their tags.
bool InterstitialAdverts::TryShowSaveAd() {
    PMLogger::Info([&] { return "TRY SHOW SAVE AD with actual ad with fail =" + lastAd->Name(); });
    // Holds the number of failures before this one, so 0 means that the requested advert itself
    // has failed.
    int earlier = failures++;
    // One replacement at most: if our own advert fails too, earlier is 1 and the failure is passed
    // on.
    if (IsOurOwnTheSave()) return earlier == 0 && TryInvokeCachedAd(SaveAd("AA"));
    if (isCachedAd || PublisherConfig::Instance().doubleAdsOn) return false;
    // Allows two replacements in a row. If SS fails, CB is tried; if CB then fails on screen, RM
    // follows; if that fails as well, earlier is 2 and the chain ends. A replacement refused at
    // once also ends it.
    if (PluginManager::GetRemoteParameter("SAVE_ADS_SEQUENCE").empty())
        return earlier <= 1 && TryInvokeAd(SaveAd(lastAd->Name() == "CB" ? "RM" : "CB"));
    // The sequence is walked for the first failure only. An advert from it that fails later is not
    // replaced.
    if (earlier > 0) return false;
    SharedAd ad = TryEach(Platform().mainParameters->SaveAdsSequence(), &InterstitialAdverts::TryInvokeAd);
    return ad != nullptr;
}

bool InterstitialAdverts::IsAdVisible() const {
    return IsAnyOnScreen() || PMCrossPromoMechanism::FirstInterstitialOn();
}

double InterstitialAdverts::SecondsSinceLastAd() const {
    return Clock::RealTime() - lastTime;
}

void InterstitialAdverts::BlockAllAds() {
    isBlocked = true;
    Platform().bannersMechanism->HideBannerIfShowed();
    if (!IsAnyOnScreen()) return;
    PMLogger::Info([&] {
        return "You still display ad " + lastAd->Name() + " if possible PluginManager will kill this";
    });
    // Only a provider that implements IKillShowedAd can be closed from here. An advert of any
    // other stays up, and its block is released by its own report.
    if (auto killer = As<IKillShowedAd>((*Platform().providers)[lastAd->Name()])) killer->KillShowedAd();
}

} // namespace PM
