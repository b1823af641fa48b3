/*
 * Answers whether an advert or a banner may appear at this moment, and logs the reason when it may
 * not. Both public questions go through lists of obstacles in IsFree, cover purchases, readiness
 * and what is on the screen, and end with the waiting times. The gate keeps no fields: it reads
 * the remote config, the platform manager and the stored purchase flag at every call, so an answer
 * holds just for the moment it is given.
 */
#include "pluginmanager/platform/AdvertGate.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/Preferences.h"
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMFreePointsEarning.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/config/PlistLocalConfig.h"
#include "pluginmanager/config/PublisherConfig.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/Sessions.h"

namespace PM {

using namespace engine;

DESCRIBE(AdvertGate) {
    c.Base<Component>();
}

namespace {

constexpr std::string_view boughtOff = "PM_BLOCK_ADS_AFTER_INAPP";

struct Obstacle {
    bool isThere;
    std::string_view text;
};

// The first obstacle that is there gets logged and ends the search, so the order of a list decides
// which reason a tester reads. The conditions themselves are all evaluated before the call, as
// they are plain values in the list, so none of them may rely on an earlier one having been ruled
// out.
bool IsFree(std::initializer_list<Obstacle> obstacles) {
    for (const Obstacle& obstacle : obstacles) {
        if (!obstacle.isThere) continue;
        PMLogger::Info(obstacle.text);
        return false;
    }
    return true;
}

} // namespace

void AdvertGate::BlockAdsAfterBuyingInapp() {
    preferences.SetInt(boughtOff, 1);
}

bool AdvertGate::AreAdsBoughtOff() {
    return preferences.GetInt(boughtOff) == 1;
}

// The result of Get is dereferenced at once, so a PlatformPluginManager must be there before any
// question is asked.
PlatformPluginManager& AdvertGate::Platform() const {
    return *Get<PlatformPluginManager>();
}

bool AdvertGate::IsShowingAdsPossible(PMFunctionality functionality, bool isMoreGames, bool alwaysShow,
                                      bool ignoreBlockAllAds) {
    MainParameters& parameters = *Platform().mainParameters;
    PMLogger::Info([] {
        return "Actual Version=" + PlistLocalConfig::Instance().ActualAppVersion().ToText() +
               " actualVerionOnAppstore=" + PublisherConfig::Instance().actualVersionOnAppstore.ToText();
    });
    // A purchase blocks neither of these two kinds, so a player who has bought adverts off can
    // still watch a video.
    bool isWishedFor =
        functionality == PMFunctionality::Videos || functionality == PMFunctionality::MoreGames;
    // In review an advert passes if its functionality is enabled or if either flag is set. An
    // interstitial with its functionality disabled and both flags false is held back.
    bool isHeldBackInReview = !isMoreGames && !alwaysShow && parameters.IsInReview() &&
                              !parameters.IsFunctionalityEnable(functionality);
    bool mayShow =
        IsFree({{AreAdsBoughtOff() && !isWishedFor, "IsShowingBannerPossible FALSE, block ads after inapp"},
                {!Surroundings::IsOnline(), "There is no Internet"},
                {isHeldBackInReview, "In this version we will not show any ads."}});
    // The checks stop at the first failure, so a refusal logs one reason and not several. More
    // games ignore the block on all adverts just as ignoreBlockAllAds does.
    if (!mayShow || !IsReady() || !IsScreenFree(false, isMoreGames || ignoreBlockAllAds)) return false;
    // It is the isMoreGames flag that waives the waits here; the functionality MoreGames alone
    // does not.
    bool needsNoRest = functionality == PMFunctionality::Videos || alwaysShow || isMoreGames;
    return needsNoRest || (HasRestedLongEnough() && HasPlayedLongEnough("ad"));
}

// A banner needs play time but no rest since the last advert. One that is already showed counts as
// an obstacle, so a second request is refused.
bool AdvertGate::IsShowingBannerPossible() {
    bool isOff = !Platform().mainParameters->IsFunctionalityEnable(PMFunctionality::Banners);
    return IsFree({{isOff, "IsShowingBannerPossible BANNERS ARE DISABLED"},
                   {AreAdsBoughtOff(), "IsShowingBannerPossible FALSE, block ads after inapp"},
                   {Platform().bannersMechanism->IsBannerShowed(),
                    "IsShowingAdsPossible FALSE, BANNERS Is SHOWED, you can's show banner again"}}) &&
           IsReady() && IsScreenFree(true, false) && HasPlayedLongEnough("banner");
}

bool AdvertGate::IsReady() const {
    return IsFree(
        {{!PublisherConfig::Instance().XmlWasRead(),
          "XML was not read, wait for reading xml or error from server"},
         {!Platform().IsPluginManagerReady(),
          "Plugin Manager is still not initialized, wiat some moment, initialization in progress."}});
}

// isForBanner changes just the wording in the log, not the decision. ignoreBlockAllAds lifts the
// block on all adverts and leaves the other obstacles in force.
bool AdvertGate::IsScreenFree(bool isForBanner, bool ignoreBlockAllAds) const {
    const InterstitialAdverts& interstitials = *Platform().interstitials;
    auto text = [=](std::string_view forAdvert, std::string_view forBanner) {
        return isForBanner ? forBanner : forAdvert;
    };
    return IsFree(
        {{Platform().freePoints->IsDisplayed(),
          "Now VIDEO AD or OFFER WALL is displayed must wait some time before this will hide"},
         {interstitials.IsAnyOnScreen(), text("Now Ad is displayed must wait some time before ad will hide",
                                              "Now Ad is displayed wait before showing banner")},
         {PMCrossPromoMechanism::FirstInterstitialOn(),
          text("Now cross promo is displayed must wait some time before ad will hide",
               "Now cross promo is displayed must wait some time before banner will show")},
         {!ignoreBlockAllAds && interstitials.AreAllAdsBlocked(),
          text("Now all ads are blocked, we must wait for unlock of ads",
               "Now all ads are blocked, we must wait before showing banner")},
         // A dialog, the question of a purchase, a panel of the game services
         {OutsideScreen::IsAnyOpen(),
          text("Now a native dialog is displayedmust wait some time before etcetera will hide",
               "Now a native dialog is displayedmust wait some time before game center will hide")}});
}

bool AdvertGate::HasRestedLongEnough() const {
    const PublisherConfig& remote = PublisherConfig::Instance();
    double rest = Platform().interstitials->SecondsSinceLastAd();
    // With a delay of 60 and an advert 45 seconds ago this refuses; at exactly 60 it lets the
    // advert pass.
    if (rest < remote.delayBetweenAds) {
        PMLogger::Info([&] {
            return Format(
                "Last ads was displayed {0} time ago, and applicationmust wait more time before next Ad",
                rest);
        });
        return false;
    }
    float delay = remote.delayBeforeFirstAdInFirstSession;
    // This second wait concerns the first launch alone and is measured on the clock, not from the
    // last advert. With a delay of 30 a first launch is refused at 20 and allowed from 30 on.
    if (!Platform().IsFirstLaunch() || Clock::RealTime() >= delay) return true;
    PMLogger::Info([&] { return Format("On first session you must wait {0}before you can see ad", delay); });
    return false;
}

// forWhat goes into the log and has no part in the decision.
bool AdvertGate::HasPlayedLongEnough(std::string_view forWhat) const {
    const PublisherConfig& remote = PublisherConfig::Instance();
    // The first session can be closed to adverts altogether, and then no amount of play time
    // helps.
    if (remote.noAdsInFirstSession && Platform().IsFirstSession()) {
        PMLogger::Info("On first session noads");
        return false;
    }
    float delay = remote.delayBeforeFirstAd;
    // A delay of zero or less switches the wait off, and PlayTime is then not asked.
    if (delay <= 0 || Platform().sessions->PlayTime() >= delay) return true;
    PMLogger::Info([&] {
        return Format("On first session noads and additionly you must wait {0}before you can see {1}", delay,
                      forWhat);
    });
    return false;
}

} // namespace PM
