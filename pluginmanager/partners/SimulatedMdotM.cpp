/*
 * Runs interstitials and strips through SimulatedNetwork and raises events for their loads and
 * clicks. An interstitial can be shown without a request before it, while a strip appears by
 * itself once loaded.
 */
#include "pluginmanager/partners/SimulatedMdotM.h"

namespace partners {

MdotM& MdotM::StandIn() {
    return SimulatedMdotM::Get();
}

SimulatedMdotM& SimulatedMdotM::Get() {
    static SimulatedMdotM& mdotM = *new SimulatedMdotM;
    return mdotM;
}

void SimulatedMdotM::Start(std::string appKey, int adRefreshSeconds, bool testMode, bool enableCaching) {
    Note("Start", appKey, adRefreshSeconds, testMode, enableCaching);
}

void SimulatedMdotM::RequestInterstitial() {
    Note("RequestInterstitial");
    Load([this] { interstitialReceived.Raise(); },
         [this](const std::string&) { interstitialFailed.Raise(); });
}

void SimulatedMdotM::ShowInterstitial() {
    Note("ShowInterstitial");
    Advert advert;
    advert.clicked = [this] { willLeaveApplication.Raise(); };
    Show(std::move(advert), true, [](const std::string&) {});
}

void SimulatedMdotM::CreateStrip(StripSize size, StripPlace place) {
    Note("CreateStrip", static_cast<int>(size), static_cast<int>(place));
    int number = ++strips;
    // A load may finish when its strip is outdated: after two calls strips is 2, so the load
    // numbered 1 neither shows nor reports anything.
    auto isWanted = [this, number] { return number == strips; };
    Load(
        [=, this] {
            if (!isWanted()) return;
            strip.Show(shownName, place, [this] {
                strip.Hide();
                stripClicked.Raise();
            });
        },
        [=, this](const std::string&) {
            if (isWanted()) stripFailed.Raise();
        });
}

void SimulatedMdotM::DestroyStrip() {
    Note("DestroyStrip");
    // Makes a load that is still under way unwanted; otherwise its strip would appear after the
    // destruction.
    ++strips;
    strip.Hide();
}

} // namespace partners
