/*
 * Plays an advertising partner that succeeds, fails or refuses as a test has chosen. Requests for
 * adverts, videos and the offer wall are noted and go through Show(), which remembers what is open
 * and, depending on the outcome, ends it at once, through a posted call or not at all. Finish()
 * turns the end into the event that fits what was open. Banners keep a state of their own, so one
 * can be shown beside an advert.
 */
#include "tests/pluginmanager/support/TestProvider.h"

#include "engine/base/MainThread.h"
#include "engine/base/Text.h"

namespace PM {

using namespace engine;

DESCRIBE(TestProvider) {
    c.Base<IProvider>();
}

void TestProvider::Initialize(Handle<SceneObject> parent, const Texts& ids) {
    PlaceBelow(parent);
    calls.push_back("Initialize " + Join(ids, ","));
}

void TestProvider::InitializeTracking(Handle<SceneObject> parent, const Texts& ids) {
    PlaceBelow(parent);
    calls.push_back("InitializeTracking " + Join(ids, ","));
}

bool TestProvider::Show(Shown what, const std::string& call) {
    calls.push_back(call);
    // A refusal leaves `shown` as it was, so no event can follow from it later.
    if (outcome == Outcome::Refuses) return false;
    // Must be set before Finish(), which does nothing when no show is open.
    shown = what;
    bool isWell = outcome == Outcome::EndsInside || outcome == Outcome::EndsLater;
    if (outcome == Outcome::EndsInside || outcome == Outcome::FailsInside) Finish(isWell);
    if (outcome == Outcome::EndsLater || outcome == Outcome::FailsLater) {
        // The result is copied now, so a later change of `outcome` doesn't alter this show. The
        // handle is checked because the partner may be destroyed before the posted call runs.
        Post([self = Handle<TestProvider>(this), isWell] {
            if (self) self->Finish(isWell);
        });
    }
    return true;
}

void TestProvider::Finish(bool well) {
    // Cleared before the event is raised: a handler may start the next show without having it
    // wiped afterwards, and a second End() raises nothing.
    switch (std::exchange(shown, Shown::Nothing)) {
    case Shown::Nothing: return;
    case Shown::Ad: return (well ? EndOfAdEvent : AdFailEvent).Raise();
    case Shown::MoreGames: return (well ? EndOfMoreGamesEvent : AdFailEvent).Raise();
    case Shown::Video:
        return well ? VideoWatchedWithSuccessEvent.Raise(reward) : FailWhileWatchingVideoEvent.Raise();
    case Shown::OfferWall: return (well ? EndOfOfferWallEvent : FailWhileOfferWallEvent).Raise();
    }
}

void TestProvider::CancelVideo() {
    // With nothing left open, an End() that still follows raises no second event.
    shown = Shown::Nothing;
    VideoWatchingCancelledEvent.Raise();
}

bool TestProvider::ShowAd(const std::string& variant) {
    return Show(Shown::Ad, "ShowAd " + variant);
}

bool TestProvider::ShowMoreGames(const std::string& variant) {
    return Show(Shown::MoreGames, "ShowMoreGames " + variant);
}

bool TestProvider::ShowAdWithLocation(const std::string& location) {
    return Show(Shown::Ad, "ShowAdWithLocation " + location);
}

bool TestProvider::ShowMoreGamesWithLocation(const std::string& location) {
    return Show(Shown::MoreGames, "ShowMoreGamesWithLocation " + location);
}

bool TestProvider::ShowPercentageAd(float) {
    return Show(Shown::Ad, "ShowPercentageAd");
}

bool TestProvider::ShowPercentageMoreGames(float) {
    return Show(Shown::MoreGames, "ShowPercentageMoreGames");
}

void TestProvider::KillShowedAd() {
    calls.push_back("KillShowedAd");
    // Ends whatever is open with its success event, not only an advert; with nothing open no event
    // is raised.
    End();
}

void TestProvider::CacheInterstitial(const std::string& variant) {
    calls.push_back("CacheInterstitial " + variant);
}

bool TestProvider::ShowBanner(BannerPosition) {
    calls.push_back("ShowBanner");
    if (outcome == Outcome::Refuses) return false;
    // Both kinds of failure behave alike here: the call returns true and the event follows through
    // a posted call. A banner that is shown raises no event.
    isBannerShown = outcome != Outcome::FailsInside && outcome != Outcome::FailsLater;
    if (!isBannerShown) {
        Post([self = Handle<TestProvider>(this)] {
            if (self) self->BannerIsNotShownEvent.Raise();
        });
    }
    return true;
}

bool TestProvider::ShowBannerWithLocation(const std::string&, BannerPosition position) {
    // The location is dropped, so the note reads just "ShowBanner".
    return ShowBanner(position);
}

bool TestProvider::ShowPercentageBanner(float, BannerPosition position) {
    return ShowBanner(position);
}

bool TestProvider::HideBanner() {
    calls.push_back("HideBanner");
    isBannerShown = false;
    // The strip already counts as hidden, but the test raises BannerHideEvent itself.
    if (isHidingSlowly) return true;
    Post([self = Handle<TestProvider>(this)] {
        if (self) self->BannerHideEvent.Raise();
    });
    return true;
}

void TestProvider::CacheVideo(const std::string& variant) {
    calls.push_back("CacheVideo " + variant);
}

void TestProvider::CacheVideo(const std::string& variant, const std::string& placement) {
    calls.push_back("CacheVideo " + variant + " " + placement);
}

void TestProvider::ShowVideoForCoin(const std::string& variant) {
    // The caller gets no return value, so a refusal has to be told by the failure event, inside
    // the call.
    if (!Show(Shown::Video, "ShowVideoForCoin " + variant)) FailWhileWatchingVideoEvent.Raise();
}

void TestProvider::ShowVideoForCoin(const std::string& variant, const std::string& placement) {
    // Joined into one text, so the note reads "ShowVideoForCoin", the variant and the placement.
    ShowVideoForCoin(variant + " " + placement);
}

void TestProvider::ShowOfferWall() {
    if (!Show(Shown::OfferWall, "ShowOfferWall")) FailWhileOfferWallEvent.Raise();
}

void TestProvider::GetOfferWallPoints() {
    calls.push_back("GetOfferWallPoints");
    // Every outcome but a refusal gives the points, always before the call returns.
    if (outcome == Outcome::Refuses)
        FailToGetOfferWallPointsEvent.Raise();
    else
        GetOfferWallPointsEvent.Raise(points, "TEST");
}

void TestProvider::SetUserId(const std::string& userId) {
    hasUserId = true;
    calls.push_back("SetUserId " + userId);
}

} // namespace PM
