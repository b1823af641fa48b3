#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Counts which adverts were asked for, shown and clicked, and reports it where a server is set.
class PMAdTracker : public engine::Component {
    DESCRIBED(PMAdTracker)

public:
    static engine::Handle<PMAdTracker> Instance();

    inline static engine::Event<const std::string&, PMAdType>
        RequestWasTrackedEvent; // with the provider's tag
    inline static engine::Event<const std::string&, PMAdType> DisplayWasTrackedEvent;
    inline static engine::Event<const std::string&, PMAdType> ClickedWasTrackedEvent;
    inline static engine::Event<> InstallWasTrackedEvent;
    inline static engine::Event<> ShowMGTrackedEvent;
    inline static engine::Event<const std::string&> SelectMGAppEvent;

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
    void TrackInstall();
    void RegisterInstallAfterReceivedPushToken(const std::string& token);
};

} // namespace PM
