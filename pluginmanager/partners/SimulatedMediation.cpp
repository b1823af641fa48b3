/*
 * Simulates a mediation service with interstitials, rewarded videos and one strip. Start begins a
 * chain that keeps a video loaded by itself, while interstitials and strips are loaded on request
 * and only after Start. An interstitial or video load sets a flag that the next show clears,
 * whereas a strip appears as soon as it is loaded. Interstitials, videos and strips that appear
 * also report their revenue through TellRevenue.
 */
#include "pluginmanager/partners/SimulatedMediation.h"

namespace partners {

using namespace engine;

namespace {

constexpr double retrySeconds = 30; // until the network is asked for a video again

} // namespace

Mediation& Mediation::StandIn() {
    return SimulatedMediation::Get();
}

SimulatedMediation& SimulatedMediation::Get() {
    static SimulatedMediation& mediation = *new SimulatedMediation;
    return mediation;
}

SimulatedMediation::SimulatedMediation()
    : SimulatedNetwork("Mediation"), rewardSeconds(settings["rewardSeconds"].Number()),
      revenue(settings["revenue"].Number()) {}

void SimulatedMediation::SetSegment(std::vector<std::pair<std::string, std::string>> values) {
    Note("SetSegment", values);
    Later(0, [this] { segmentReceived.Raise("everybody"); });
}

void SimulatedMediation::Start(std::string appKey) {
    Note("Start", appKey);
    // A repeated Start is noted but must not begin a second chain of video loads and retries.
    if (!std::exchange(isStarted, true)) LoadVideo();
}

void SimulatedMediation::LoadInterstitial() {
    Note("LoadInterstitial");
    if (!isStarted) return;
    Load(
        [this] {
            hasInterstitial = true;
            interstitialReady.Raise();
        },
        [this](const std::string& why) { interstitialLoadFailed.Raise(why); });
}

void SimulatedMediation::ShowInterstitial(std::string placement) {
    Note("ShowInterstitial", placement);
    Advert advert;
    advert.pausesGame = false;
    advert.opened = [this] {
        interstitialOpened.Raise();
        interstitialShowSucceeded.Raise();
        TellRevenue("interstitial");
    };
    advert.clicked = [this] { interstitialClicked.Raise(); };
    advert.closed = [this](bool) { interstitialClosed.Raise(); };
    // The flag is cleared in passing it on, so one load serves one show.
    Show(std::move(advert), std::exchange(hasInterstitial, false),
         [this](const std::string& why) { interstitialShowFailed.Raise(why); });
}

void SimulatedMediation::LoadVideo() {
    Load(
        [this] {
            hasVideo = true;
            videoAvailabilityChanged.Raise(true);
        },
        [this](const std::string&) {
            videoAvailabilityChanged.Raise(false);
            // Asks again after each failure, so the chain lasts until a video arrives.
            Later(retrySeconds, [this] { LoadVideo(); });
        });
}

void SimulatedMediation::ShowVideo(std::string placement) {
    Note("ShowVideo", placement);
    Advert advert;
    advert.videoSeconds = videoSeconds;
    advert.opened = [this] {
        videoOpened.Raise();
        videoStarted.Raise();
        TellRevenue("rewarded_video");
    };
    advert.closed = [this](bool wasSeen) {
        auto reward = [this] { videoRewarded.Raise("Reward"); };
        if (wasSeen) videoEnded.Raise();
        // A negative rewardSeconds gives the reward before videoClosed, any other that many
        // seconds after it. With -1 the order is ended, rewarded, closed; with 2 it is ended,
        // closed and two seconds later rewarded.
        if (wasSeen && rewardSeconds < 0) reward();
        videoClosed.Raise();
        if (wasSeen && rewardSeconds >= 0) Later(rewardSeconds, reward);
    };
    bool isReady = std::exchange(hasVideo, false);
    Show(std::move(advert), isReady, [this](const std::string& why) { videoShowFailed.Raise(why); });
    // If none was ready, a load or its retry is already under way since Start, and another would
    // double the chain.
    if (isReady) LoadVideo(); // the next one
}

void SimulatedMediation::LoadStrip(StripSize size, StripPlace place) {
    Note("LoadStrip", static_cast<int>(size), static_cast<int>(place));
    if (!isStarted) return;
    // Numbers each request so that a later LoadStrip or DestroyStrip outdates it: with 1 still
    // loading and strips already 2, the first neither shows nor reports.
    int number = ++strips;
    Load(
        [=, this] {
            if (number != strips) return;
            stripPlace = place;
            ShowStrip();
            stripLoaded.Raise();
        },
        [=, this](const std::string& why) {
            if (number == strips) stripLoadFailed.Raise(why);
        });
}

void SimulatedMediation::ShowStrip() {
    strip.Show(shownName, stripPlace, [this] { stripClicked.Raise(); });
    TellRevenue("banner");
}

void SimulatedMediation::DisplayStrip() {
    Note("DisplayStrip");
    // A strip already on screen is not shown again, which would count its revenue twice.
    if (!strip.IsShown()) ShowStrip();
}

// Unlike DestroyStrip this leaves the number alone, so a strip still loading will appear
// nevertheless.
void SimulatedMediation::HideStrip() {
    Note("HideStrip");
    strip.Hide();
}

void SimulatedMediation::DestroyStrip() {
    Note("DestroyStrip");
    ++strips;
    strip.Hide();
}

void SimulatedMediation::TellRevenue(std::string unit) {
    Impression impression;
    impression.network = "simulated";
    impression.unit = std::move(unit);
    impression.instance = "first";
    impression.revenue = revenue;
    impression.fields = JsonValue::Object({{"adNetwork", *impression.network},
                                           {"adUnit", *impression.unit},
                                           {"instanceName", *impression.instance},
                                           {"revenue", revenue}});
    impressionSucceeded.Raise(impression);
}

} // namespace partners
