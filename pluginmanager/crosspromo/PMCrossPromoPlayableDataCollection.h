#pragma once

#include <string>
#include <vector>

namespace PM {

// A small game that stands for an advert.
struct PMCrossPromoPlayableData {
    float chance = 0; // percent
    std::string playableUrl;
};

// The playable adverts of the campaigns.
class PMCrossPromoPlayableDataCollection {
public:
    inline static std::vector<PMCrossPromoPlayableData> interstitials;
    inline static std::vector<PMCrossPromoPlayableData> videos;

    // One of them by its chance; empty when there is none.
    static std::string GetPlayableAdUrlForInterstitial();
    static std::string GetPlayableAdUrlForVideo();
};

} // namespace PM
