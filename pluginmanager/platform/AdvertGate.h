#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

class PlatformPluginManager;

// Decides whether an advert may show now. Testers read in the log why not.
class AdvertGate : public engine::Component {
    DESCRIBED(AdvertGate)

public:
    // Interstitials and offer walls keep to all rules. Videos and pages of more games are wished for, so they
    // need no rest before them and also come to a player who has bought the others off.
    bool IsShowingAdsPossible(PMFunctionality functionality, bool isMoreGames = false,
                              bool alwaysShow = false, bool ignoreBlockAllAds = false);
    bool IsShowingBannerPossible();

    static void BlockAdsAfterBuyingInapp(); // for good
    static bool AreAdsBoughtOff();

private:
    PlatformPluginManager& Platform() const;
    bool IsReady() const;
    bool IsScreenFree(bool isForBanner, bool ignoreBlockAllAds) const;
    bool HasRestedLongEnough() const;
    bool HasPlayedLongEnough(std::string_view forWhat) const;
};

} // namespace PM
