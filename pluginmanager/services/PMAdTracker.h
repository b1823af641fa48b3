#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

#include <map>

namespace PM {

class ConversionReporter;

// Counts which adverts were asked for, shown and clicked, and reports it where a server is set. Who plays is
// told only with his consent to statistics.
class PMAdTracker : public engine::Component {
    DESCRIBED(PMAdTracker)

public:
    static engine::Handle<PMAdTracker> Instance();

    // With the provider's tag.
    inline static engine::Event<const std::string&, PMAdType> RequestWasTrackedEvent;
    inline static engine::Event<const std::string&, PMAdType> DisplayWasTrackedEvent;
    inline static engine::Event<const std::string&, PMAdType> ClickedWasTrackedEvent;
    inline static engine::Event<> InstallWasTrackedEvent;
    inline static engine::Event<> ShowMGTrackedEvent;
    inline static engine::Event<const std::string&> SelectMGAppEvent;

    PMAdTracker();
    ~PMAdTracker() override;
    void Initialize();

    // The promoted app, the variant and the creative may be empty.
    void TrackRequest(const std::string& provider, PMAdType type, const std::string& promotedApp,
                      const std::string& variant, const std::string& creative);
    void TrackDisplay(const std::string& provider, PMAdType type, const std::string& promotedApp,
                      const std::string& variant, const std::string& creative);
    void TrackClick(const std::string& provider, PMAdType type, const std::string& promotedApp,
                    const std::string& variant, const std::string& creative);
    void TrackShowMG(PMAdType type);
    void TrackSelectMGApp(PMAdType type, const std::string& appName);
    void TrackInstall(); // sent once, to the first server that there is
    void RegisterInstallAfterReceivedPushToken(const std::string& token);

private:
    // What a report says about its advert.
    struct Advert {
        std::string provider;
        PMAdType type;
        std::string promotedApp;
        std::string variant;
        std::string creative;
        int repetition = 0; // how often it was asked for or shown
    };
    using Counts = std::map<std::string, int>; // by provider, in this run

    void InitializeWhenPMIsReady();
    void SetConfiguration();
    void SetServer(const std::string& servers);
    void SetPlayer();
    bool IsOn() const;
    static void CountDisplay(PMAdType type);

    std::string GetBaseUrl(const std::string& action) const;
    std::string GetRequestUrl(const Advert& advert) const { return GetAdvertUrl("requested", advert); }
    std::string GetDisplayUrl(const Advert& advert) const { return GetAdvertUrl("displayed", advert); }
    std::string GetClickUrl(const Advert& advert) const;
    std::string GetAdvertUrl(const std::string& action, const Advert& advert) const;
    void SendInstall();
    void Send(const std::string& url);

    std::unique_ptr<ConversionReporter> conversionReporter;
    engine::Subscription ready;
    bool adTrackerOn = true;
    std::string serverUrl; // none: nothing is sent
    std::string appId;
    std::string userId;
    std::string geoLocalisation; // the player's language
    std::string magicSecret;     // the signature
    Counts providerRequestsCounter;
    Counts providerImpressionCounter;
};

} // namespace PM
