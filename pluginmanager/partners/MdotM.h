#pragma once

#include "engine/base/Event.h"
#include "pluginmanager/partners/Strip.h"

namespace partners {

// The client library of an advert network whose interstitials are requested when they are needed and shown as
// soon as they arrive. It doesn't tell when one is closed.
class MdotM {
public:
    virtual ~MdotM() = default;
    static MdotM& StandIn();

    virtual void Start(std::string appKey, int adRefreshSeconds, bool testMode, bool enableCaching) = 0;

    virtual void RequestInterstitial() = 0;
    virtual void ShowInterstitial() = 0;

    virtual void CreateStrip(StripSize size, StripPlace place) = 0;
    virtual void DestroyStrip() = 0;

    engine::Event<> interstitialReceived;
    engine::Event<> interstitialFailed;
    engine::Event<> willLeaveApplication; // an interstitial was clicked
    engine::Event<> stripFailed;
    engine::Event<> stripClicked;
};

} // namespace partners
