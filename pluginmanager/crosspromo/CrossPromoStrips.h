#pragma once

#include "pluginmanager/crosspromo/CreativeCache.h"
#include "pluginmanager/crosspromo/PMCrossPromoObject.h"

namespace PM {

// Shows promoted games within the game's own screen: as strips, and as screen ads. A strip that was clicked
// makes room for that of another game.
class CrossPromoStrips : public engine::Component {
    DESCRIBED(CrossPromoStrips)

public:
    // Each with the location. After ShowBanner one of the first two ends it; the first also follows
    // HideBanner.
    engine::Event<const std::string&> BannerHideEvent;
    engine::Event<const std::string&> BannerFailEvent;
    engine::Event<const std::string&> BannerClickedEvent;
    engine::Event<const std::string&> ScreenAdFailEvent;
    engine::Event<const std::string&> ScreenAdHideEvent;

    engine::Handle<CreativeCache> cache;

    void Initialize(engine::Handle<PMCrossPromoObject> screen);
    void ShowBanner(const std::string& location);
    void HideBanner(); // also one that is still to come
    void ShowScreenAd(const std::string& location);
    void HideScreenAd() { screen->HideScreenAd(); }

private:
    using Picture = engine::Ref<engine::Texture>;

    void Load(const std::string& location, const Promotion& promotion, bool isReload);
    void Display(const std::string& location, const Promotion& promotion, const Picture& picture,
                 bool isReload);
    void FailScreenAd(const std::string& location);
    void OnClick(const std::string& location, const SharedApplication& app);

    engine::Handle<PMCrossPromoObject> screen;
    bool isLoading = false;
    bool isHidden = false; // as soon as it is loaded
};

} // namespace PM
