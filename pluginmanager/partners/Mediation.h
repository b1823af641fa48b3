#pragma once

#include "engine/base/Event.h"
#include "engine/base/JsonValue.h"
#include "pluginmanager/partners/Strip.h"

#include <optional>

namespace partners {

// What one displayed advert earned. Some networks tell only a part of it.
struct Impression {
    std::optional<std::string> network;
    std::optional<std::string> unit; // the kind of advert
    std::optional<std::string> instance;
    std::optional<double> revenue; // US dollars
    engine::JsonValue fields;      // an object with all that the record holds
};

// The client library of a firm that asks many advert networks at once. It keeps rewarded videos ready by
// itself; interstitials and the strip are loaded when asked for. Before Start nothing is available.
class Mediation {
public:
    virtual ~Mediation() = default;
    static Mediation& StandIn();

    virtual void SetConsent(bool hasConsent) = 0;
    virtual void SetMetaData(std::string key, std::string value) = 0;
    virtual void SetSegment(std::vector<std::pair<std::string, std::string>> values) = 0;
    virtual void SetUserId(std::string id) = 0;
    virtual void SetAdaptersDebug(bool isOn) = 0;
    virtual void SetClientSideCallbacks(bool areOn) = 0;
    virtual void Start(std::string appKey) = 0;
    virtual void ApplicationPaused(bool isPaused) = 0;

    virtual void LoadInterstitial() = 0;
    virtual bool IsInterstitialReady() = 0;
    virtual bool IsInterstitialCapped(std::string_view placement) = 0;
    virtual void ShowInterstitial(std::string placement = "") = 0;

    virtual bool IsVideoAvailable() = 0;
    virtual bool IsVideoCapped(std::string_view placement) = 0;
    virtual void ShowVideo(std::string placement = "") = 0;

    virtual void LoadStrip(StripSize size, StripPlace place) = 0; // it appears once it is loaded
    virtual void DisplayStrip() = 0;
    virtual void HideStrip() = 0;
    virtual void DestroyStrip() = 0;

    engine::Event<const std::string&> segmentReceived; // its name
    engine::Event<const Impression&> impressionSucceeded;

    engine::Event<> interstitialReady;
    engine::Event<const std::string&> interstitialLoadFailed; // why
    engine::Event<> interstitialOpened;
    engine::Event<> interstitialShowSucceeded;
    engine::Event<const std::string&> interstitialShowFailed; // why
    engine::Event<> interstitialClicked;
    engine::Event<> interstitialClosed;

    engine::Event<bool> videoAvailabilityChanged;
    engine::Event<> videoOpened;
    engine::Event<> videoStarted;
    engine::Event<> videoEnded;
    engine::Event<const std::string&> videoRewarded; // the reward's name; may come after videoClosed
    engine::Event<> videoClosed;
    engine::Event<const std::string&> videoShowFailed; // why

    engine::Event<> stripLoaded;
    engine::Event<const std::string&> stripLoadFailed; // why
    engine::Event<> stripClicked;
};

} // namespace partners
