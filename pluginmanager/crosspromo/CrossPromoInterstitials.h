#pragma once

#include "pluginmanager/crosspromo/CreativeCache.h"
#include "pluginmanager/crosspromo/PMCrossPromoObject.h"

namespace PM {

// Shows promoted games over the whole game. The picture that greets at a start is kept for the next one.
class CrossPromoInterstitials : public engine::Component {
    DESCRIBED(CrossPromoInterstitials)

public:
    // One of the last two follows each ShowInterstitial, with the location; the first comes before it.
    engine::Event<> TouchesDisableEvent;
    engine::Event<const std::string&> InterstitialFinishedEvent; // clicked or closed
    engine::Event<const std::string&> InterstitialFailEvent;

    engine::Handle<CreativeCache> cache;

    void Initialize(engine::Handle<PMCrossPromoObject> screen);
    void ShowInterstitial(const std::string& location, bool isFirstAd); // the first takes none from the cache

private:
    using Picture = engine::Ref<engine::Texture>;

    engine::Routine DisplayLoaded(std::string location, std::shared_ptr<const Promotion> promotion);
    void Display(const std::string& location, const Promotion& promotion, const Picture& picture);
    void Fail(const std::string& location);
    void OnFinished(const std::string& location, const SharedApplication& app);
    void OnFailed(const std::string& location, const SharedApplication& app);

    engine::Handle<PMCrossPromoObject> screen;
};

} // namespace PM
