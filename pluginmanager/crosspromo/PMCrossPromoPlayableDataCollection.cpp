/*
 * Draws one entry by its percent chance from the list of interstitials or that of videos and
 * answers its address; a null draw becomes an empty string.
 */
#include "pluginmanager/crosspromo/PMCrossPromoPlayableDataCollection.h"

#include "pluginmanager/crosspromo/Chances.h"

namespace PM {

namespace {

std::string DrawUrl(const std::vector<PMCrossPromoPlayableData>& playables) {
    const PMCrossPromoPlayableData* drawn = DrawByChance(playables, 100);
    return drawn ? drawn->playableUrl : "";
}

} // namespace

std::string PMCrossPromoPlayableDataCollection::GetPlayableAdUrlForInterstitial() {
    return DrawUrl(interstitials);
}

std::string PMCrossPromoPlayableDataCollection::GetPlayableAdUrlForVideo() {
    return DrawUrl(videos);
}

} // namespace PM
