#include "pluginmanager/crosspromo/PMCrossPromoPlayableDataCollection.h"

namespace PM {

std::string PMCrossPromoPlayableDataCollection::GetPlayableAdUrlForInterstitial() {
    return {};
}

std::string PMCrossPromoPlayableDataCollection::GetPlayableAdUrlForVideo() {
    return "";
}

} // namespace PM
