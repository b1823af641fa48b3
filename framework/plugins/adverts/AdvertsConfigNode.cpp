/*
 * Names the advert settings for reflection, and decides whether a banner may show in a given state
 * over a given window.
 */
#include "framework/plugins/adverts/AdvertsConfigNode.h"

namespace Nembrio::Advertisements {

DESCRIBE(WindowContext) {
    c.VALUE(None).VALUE(ExcludedWindows).VALUE(SpecifiedWindows);
}
DESCRIBE(BannerContext) {
    // No Base is named here, so the fields inherited from AdvertContext stand in the list too.
    c.FIELD(isEnabled).FIELD(stateKey).FIELD(uiWindowContext).FIELD(excludedWindows).FIELD(specifiedWindows);
}
DESCRIBE(BannerConfig) {
    c.FIELD(key).FIELD(pmVariant).FIELD(bannerPlacement).FIELD(contexts);
}
DESCRIBE(BannersConfig) {
    c.FIELD(configs);
}
DESCRIBE(InterstitialConfig) {
    c.FIELD(key).FIELD(pmVariant).FIELD(interval);
}
DESCRIBE(InterstitialsConfig) {
    c.FIELD(configs);
}
DESCRIBE(VideoConfig) {
    c.FIELD(key).FIELD(pmVariant).FIELD(showFailurePopups);
}
DESCRIBE(VideosConfig) {
    c.FIELD(configs).FIELD(failPopup).FIELD(cancelPopup);
}
DESCRIBE(AdvertsConfigNode) {
    c.Base<Config::ConfigNode>().FIELD(noAdsStoreItem).FIELD(banners).FIELD(interstitials).FIELD(video);
}

bool BannerContext::Allows(const std::string& state, const std::optional<std::string>& windowKey) const {
    if (state != stateKey) return false;
    auto isListed = [&](const std::vector<std::string>& keys) {
        // Without a window nothing counts as listed: ExcludedWindows then allows the banner, and
        // SpecifiedWindows refuses it.
        return windowKey && std::ranges::count(keys, *windowKey) > 0;
    };
    switch (uiWindowContext) {
    case WindowContext::None: return true;
    case WindowContext::ExcludedWindows: return !isListed(excludedWindows);
    case WindowContext::SpecifiedWindows: return isListed(specifiedWindows);
    }
    // Reached only with a number that is none of the three enumerators; such a context allows
    // nothing.
    return false;
}

} // namespace Nembrio::Advertisements
