/*
 * Finds a network that can show a video or an offer wall, lets it show one, and turns what the
 * network reports into events for the game. Sequences, kept by variant, give the order in which
 * networks are tried, and a network has to be followed through AddNewProvider first, since its
 * answers arrive through those subscriptions. A video runs from ShowVideoForCoin through Show to
 * one of the end handlers, which share actualVideo and repetitions. Points are gathered apart from
 * that, with a semaphore that counts the answers still due. Initialize has to come before the
 * first request.
 */
#include "pluginmanager/ads/PMFreePointsEarning.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"

namespace PM {

using namespace engine;

DESCRIBE(PMFreePointsEarning) {
    c.Base<Component>();
}

namespace {

constexpr int mostRepetitions = 1;
constexpr double cachingSeconds = 2; // for which testers see it

std::shared_ptr<AdSequenceReader> SequenceOf(const std::string& text, const std::string& variant) {
    return std::make_shared<AdSequenceReader>(text, variant, PMSequenceType::Video);
}

// Only one with a sign of its own stays at the head.
SharedAd NextOf(AdSequenceReader& sequence) {
    // Peeking leaves the head where it is, so a caller that wants to get past a Forever ad has to
    // take it out itself, as ShowVideoForCoin does.
    SharedAd head = sequence.PeekNextAd();
    return head->Forever() ? head : sequence.GetNextAd();
}

// With 1, a question for videos starts one load at most, and networks that already have a video no
// longer fill up their placements, because that needs more than 2.
int UsualMostCached() {
    std::string device = PMNativeUtils::GetDeviceTypeString();
    return device == "iPad2" || device == "iPadMini" ? 1 : 3;
}

} // namespace

void PMFreePointsEarning::Initialize(Handle<PMProvidersManager> itsProviders) {
    providers = itsProviders;
}

void PMFreePointsEarning::InitProviders(Handle<PMProvidersManager> itsProviders) {
    if (!itsProviders) {
        return LogWarning("PLUGIN MANAGER INTERNAL WARNING :: adsProviders should be initizalized before "
                          "invoking this method");
    }
    skipsOwn = ParseBool(PluginManager::GetRemoteParameter("SKIP_FIRST_AA_VIDEO")).value_or(false);
    // A value of 0 turns caching off, since the count of loads reaches it at once. Text that is no
    // number gives the device's usual value.
    mostCached = ParseInt(PluginManager::GetRemoteParameter("PM_MAX_VID_CACH")).value_or(UsualMostCached());
    for (const auto& [tag, provider] : itsProviders->Started()) AddNewProvider(tag, provider);
}

// One adapter may come under several tags.
void PMFreePointsEarning::AddNewProvider(const std::string&, Handle<IProvider> provider) {
    auto videos = As<IVideoAds>(provider);
    auto walls = As<IOfferWallProvider>(provider);
    // A second subscription to the same adapter would report one watched video twice and raise its
    // reward twice.
    if ((!videos && !walls) || std::ranges::count(followed, provider) > 0) return;
    followed.push_back(provider);
    if (videos) {
        videos->VideoWatchedWithSuccessEvent.Add(this, [this](int reward) {
            PMLogger::Info("OnVideoWatchSuccess");
            // The state is cleared before the event goes out, so a listener may start the next
            // video from it without having that one's notes wiped.
            EndVideo();
            VideoWatchedWithSuccessEvent.Raise(reward);
        });
        videos->VideoWatchingCancelledEvent.Add(this, [this] {
            PMLogger::Info("OnVideoWatchCancel");
            EndVideo();
            VideoWatchingCancelledEvent.Raise();
        });
        videos->FailWhileWatchingVideoEvent.Add(this, &PMFreePointsEarning::OnVideoFail);
    }
    if (!walls) return;
    walls->EndOfOfferWallEvent.Add(this, &PMFreePointsEarning::EndOfferWall);
    walls->OfferwallDisplayEvent.Add(this, [this] {
        // The wall is marked as shown when its network reports it on screen, not when it was asked
        // for. Forgetting it then keeps a repeated report from marking it twice.
        if (actualOfferWall) actualOfferWall->AdShowed();
        actualOfferWall = nullptr;
        isDisplayed = true;
    });
    walls->FailWhileOfferWallEvent.Add(this, [this] {
        EndOfferWall();
        FailWhileShowingOfferWallEvent.Raise();
    });
    walls->EarnOfferWallRewardEvent.Add(this,
                                        [this](int points) { EarnPointsByOfferWallEvent.Raise(points); });
    walls->GetOfferWallPointsEvent.Add(this, &PMFreePointsEarning::OnPoints);
    walls->FailToGetOfferWallPointsEvent.Add(this, &PMFreePointsEarning::OnPointsAnswered);
}

void PMFreePointsEarning::AddVideoAdsSequence(const std::string& variant, const std::string& sequence) {
    videoAds.Set(variant, SequenceOf(sequence, variant));
}

void PMFreePointsEarning::AddOfferWallsSequence(const std::string& variant, const std::string& sequence) {
    offerWalls.Set(variant, SequenceOf(sequence, variant));
}

void PMFreePointsEarning::ClearVideoAdsSequences() {
    videoAds.Clear();
}

void PMFreePointsEarning::ClearOfferWallsSequences() {
    offerWalls.Clear();
}

std::shared_ptr<AdSequenceReader> PMFreePointsEarning::VideoSequence(const std::string& variant) const {
    auto* found = videoAds.Find(variant);
    if (!found) found = videoAds.Find("default");
    if (!found) {
        PMLogger::Info([&] { return "SEQUENCE " + variant + " DONT EXIST"; });
        return nullptr;
    }
    (*found)->SortByPriorities();
    return *found;
}

// None when its network has not started, is excluded, or has had its share of the day.
Handle<IVideoAds> PMFreePointsEarning::PlayableIn(Ad& ad) {
    // Unlike the search in OfferWallOf, this lookup may queue a partner that has a record but has
    // not started. It is not playable now, but may be at a later request.
    Handle<IProvider> provider = (*providers)[ad.Name()];
    auto videos = As<IVideoAds>(provider);
    // A network that is not followed is refused even if it has started, because its end events
    // would not arrive here and the video would stay noted as displayed.
    bool isPlayable =
        videos && std::ranges::count(followed, provider) > 0 && videos->isVideoEnable && !ad.LimitReached();
    return isPlayable ? videos : nullptr;
}

bool PMFreePointsEarning::IsAvailable(const Handle<IVideoAds>& videos, const Ad& ad) {
    if (skipsOwn && Contains(ad.Name(), "AA")) return false;
    auto withLocations = As<IVideoLocation>(videos);
    bool isThere = withLocations && !ad.Location().empty() ? withLocations->IsVideoAvailable(ad.Location())
                                                           : videos->IsVideoAvailable();
    // Merely asking can change the flag. With AA first and X second, AA is refused; if X has a
    // video the flag goes off, and AA gets its chance from the next check on. If X has none, the
    // flag stays.
    if (skipsOwn) skipsOwn = !isThere;
    return isThere;
}

void PMFreePointsEarning::ShowVideoForCoin(const std::string& variant, const std::string& placement) {
    actualPlacement = placement;
    std::shared_ptr<AdSequenceReader> sequence = VideoSequence(variant);
    if (!sequence) return FailVideo();
    SharedAd ad = NextOf(*sequence);
    // Limits the walk, as the sequence may hand out the same ads again. With a Count() of 3, at
    // most five are looked at before FailVideo.
    for (int left = sequence->Count() + 2; left > 0; --left) {
        bool hasJustFailed = actualVideo && actualVideo->Name() == ad->Name();
        Handle<IVideoAds> videos = hasJustFailed ? nullptr : PlayableIn(*ad);
        if (videos && IsAvailable(videos, *ad)) return Show(videos, ad, sequence->Variant());
        // NextOf leaves a Forever ad at the head, so without this step the next turn would look at
        // the same one again.
        if (ad->Forever()) sequence->GetNextAd(); // out of the way
        ad = NextOf(*sequence);
    }
    PMLogger::Info([&] { return "SEQUENCE " + variant + " HAVE 0 AVAILABLE VIDEO ADS"; });
    FailVideo();
}

// All is noted before its network is asked, because it may have ended when the call returns.
void PMFreePointsEarning::Show(const Handle<IVideoAds>& videos, const SharedAd& ad,
                               const std::string& variant) {
    PMLogger::Info([&] { return "VIDEO Show: " + ad->Name(); });
    actualVideo = ad;
    actualVariant = variant;
    isDisplayed = true;
    VideoWillShowEvent.Raise(ad->Name());
    ad->AdShowed();
    PMActivityTracker::StartTrackPluginActivityAndGetId(PMActivityType::ShowVideo, ad->Name());
    if (auto withLocations = As<IVideoLocation>(videos))
        withLocations->ShowVideoForCoin(variant, ad->Location().empty() ? actualPlacement : ad->Location());
    else
        videos->ShowVideoForCoin(variant);
}

void PMFreePointsEarning::EndVideo() {
    if (actualVideo)
        PMActivityTracker::StopTrackPluginActivity(PMActivityType::ShowVideo, actualVideo->Name());
    isDisplayed = false;
    actualVideo = nullptr;
    repetitions = 0;
}

// The next network's turn comes. The one that has failed is still the actual one, and is passed over.
void PMFreePointsEarning::OnVideoFail() {
    PMLogger::Info("OnVideoWatchFail");
    isDisplayed = false;
    if (!actualVideo || repetitions >= mostRepetitions) return FailVideo();
    // EndVideo is not used here: actualVideo must stay so that the failed network is passed over,
    // and repetitions must stay so that the attempts come to an end.
    PMActivityTracker::StopTrackPluginActivity(PMActivityType::ShowVideo, actualVideo->Name());
    PMLogger::Info("OnVideoWatchFail BUT TRY AGAIN");
    ++repetitions;
    // Both parameters are references, and the call assigns these members while it runs, so copies
    // are handed in.
    ShowVideoForCoin(std::string(actualVariant), std::string(actualPlacement));
}

void PMFreePointsEarning::FailVideo() {
    EndVideo();
    FailWhileWatchingVideoEvent.Raise();
}

bool PMFreePointsEarning::IsAnyVideoAdAvailable(const std::string& variant, bool isVideoCaching) {
    std::shared_ptr<AdSequenceReader> sequence = VideoSequence(variant);
    if (!sequence) return false;
    bool mayCache = isVideoCaching && PluginManager::GetGameState() != GameState::Gameplay;
    int cached = 0;
    bool isAnyThere = false;
    for (int i = 0; i < sequence->Count(); ++i) {
        SharedAd ad = (*sequence)[i];
        Handle<IVideoAds> videos = PlayableIn(*ad);
        // These networks are left out of the answer and of caching, though ShowVideoForCoin still
        // asks them. The answer may be false although a video could be shown.
        if (!videos || videos->Availability() == PMVideoAvailability::ImpossibleToVerify) continue;
        bool isThere = IsAvailable(videos, *ad);
        PMLogger::Info([&] { return "VIDEO " + ad->Name() + " Is Available: " + engine::ToText(isThere); });
        if (isThere && !isVideoCaching) return true;
        isAnyThere = isAnyThere || isThere;
        auto placements = As<IManyPlacementsVideo>(videos);
        bool wantsMore = !isThere || (placements && mostCached > 2 && !placements->AreAllPlacementCached());
        // The walk goes on after the limit, because a later network may still make the answer
        // true. With mostCached at 3 and five networks lacking a video, three start loading and
        // the last two are merely asked.
        if (!mayCache || !wantsMore || cached >= mostCached) continue;
        ++cached;
        StartCaching(videos, *ad, sequence->Variant());
    }
    return isAnyThere;
}

void PMFreePointsEarning::StartCaching(const Handle<IVideoAds>& videos, const Ad& ad,
                                       const std::string& variant) {
    int id = PMActivityTracker::StartTrackPluginActivityAndGetId(PMActivityType::CacheVideo, ad.Name());
    AfterReal(cachingSeconds, [id] { PMActivityTracker::StopTrackPluginActivity(id); });
    auto withLocations = As<IVideoLocation>(videos);
    if (withLocations && !ad.Location().empty())
        withLocations->CacheVideo(variant, ad.Location());
    else
        videos->CacheVideo(variant);
}

Handle<IOfferWallProvider> PMFreePointsEarning::OfferWallOf(const Ad& ad) {
    const Handle<IProvider>* provider = providers->Started().Find(ad.Name());
    bool isOn =
        provider && *provider && (*provider)->isProviderEnable && std::ranges::count(followed, *provider) > 0;
    return isOn ? As<IOfferWallProvider>(*provider) : nullptr;
}

void PMFreePointsEarning::ShowOfferWall(const std::string& variant) {
    auto* found = offerWalls.Find(variant);
    std::shared_ptr<AdSequenceReader> sequence = found ? *found : nullptr;
    for (int left = sequence ? sequence->Count() + 2 : 0; left > 0; --left) {
        SharedAd ad = sequence->GetNextAd();
        Handle<IOfferWallProvider> wall = OfferWallOf(*ad);
        if (!wall) continue;
        actualOfferWall = ad;
        return wall->ShowOfferWall();
    }
    PMLogger::Info(
        [&] { return "SEQUENCE " + variant + (sequence ? " HAVE 0 OFFER WALLS" : " DONT EXIST"); });
    FailWhileShowingOfferWallEvent.Raise();
}

void PMFreePointsEarning::EndOfferWall() {
    actualOfferWall = nullptr;
    isDisplayed = false;
}

void PMFreePointsEarning::GetOfferWallPoints(const std::string& variant) {
    pointsAsked = PMSemafor();
    pointsSum.reset();
    auto* found = offerWalls.Find(variant);
    if (!found) PMLogger::Info([&] { return "SEQUENCE " + variant + " DONT EXIST"; });
    std::shared_ptr<AdSequenceReader> sequence = found ? *found : nullptr;
    pointsAsked.Block(); // until all are asked, since some answer at once
    for (int left = sequence ? sequence->Count() : 0; left > 0; --left) {
        Handle<IOfferWallProvider> wall = OfferWallOf(*sequence->GetNextAd());
        if (!wall) continue;
        pointsAsked.Block();
        wall->GetOfferWallPoints();
    }
    // Gives back the block taken before the loop. With two walls there are three blocks: answers
    // of 10 and 5 release two and this call one, and whichever comes last raises the sum of 15.
    // With no wall the question fails right here.
    OnPointsAnswered();
}

void PMFreePointsEarning::OnPoints(int points, const std::string& tag) {
    GetOfferWallPointsEvent.Raise(points, tag);
    if (!pointsAsked.IsBlocked()) return;
    pointsSum = pointsSum.value_or(0) + points;
    OnPointsAnswered();
}

// With the last answer the question ends.
void PMFreePointsEarning::OnPointsAnswered() {
    if (!pointsAsked.IsBlocked()) return;
    pointsAsked.Unblock();
    if (pointsAsked.IsBlocked()) return;
    // The sum is empty unless some network gave points, which keeps a total of 0 apart from no
    // answer. If one gives 10 and another fails, 10 is reported.
    if (pointsSum)
        GetAllOfferWallPointsEvent.Raise(*pointsSum);
    else
        FailToGetOfferWallPointsEvent.Raise();
}

} // namespace PM
