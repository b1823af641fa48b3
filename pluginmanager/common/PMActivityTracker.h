#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Gui.h"

#include <array>
#include <deque>
#include <functional>
#include <map>

namespace PM {

// What a partner may be busy with.
enum class PMActivityType : std::int32_t {
    InitProvider = 0,
    ShowInterstitial = 1,
    ShowBanner = 2,
    ShowVideo = 3,
    CacheInterstitial = 4,
    CacheBanner = 5,
    CacheVideo = 6
};

// Where a promoted game was shown.
enum class PMImpressionType : std::int32_t {
    All = 0,
    InteractiveIcon = 1,
    CrossPromoInterstitial = 2,
    CrossPromoBanner = 3,
    MoreGamesIcon = 4,
    MoreGamesBanner = 5,
    ScreenAd = 6,
    Count
};

// Tells testers what the partners are doing, in a column of labels while the plug-in manager logs, and counts
// how often each promoted game was asked for and shown.
class PMActivityTracker : public engine::Component, public engine::GuiHook {
    DESCRIBED(PMActivityTracker)

public:
    // Answers a number with which the activity can be ended.
    static int StartTrackPluginActivityAndGetId(PMActivityType type, const std::string& tag);
    static void StopTrackPluginActivity(PMActivityType type, const std::string& tag); // the oldest such one
    static void StopTrackPluginActivity(int id);
    // For what has no end that anybody tells: it counts for a moment.
    static void TrackBriefly(PMActivityType type, const std::string& tag);

    static const std::string& LastAdDisplayed();                // "NONE" before the first
    static const std::deque<std::string>& Last10AdsDisplayed(); // the oldest first

    static void TrackAppImpression(const std::string& appId, PMImpressionType type);
    static void TrackAppRequest(const std::string& appId, PMImpressionType type);
    static int CheckImpressionCount(const std::string& appId, PMImpressionType type);
    static int CheckRequestCount(const std::string& appId, PMImpressionType type);

    static void Enable();
    static void Disable();

    void OnFrame() override;
    void OnGui(engine::Gui& gui) override;

private:
    struct Activity {
        int id;
        PMActivityType type;
        std::string tag;
        std::string text; // "show_banner SS"
    };
    using Counts = std::array<int, std::size_t(PMImpressionType::Count)>;
    using CountsByApp = std::map<std::string, Counts, std::less<>>;

    static PMActivityTracker& Instance(); // made on first use
    void Stop(const std::function<bool(const Activity&)>& isMeant);
    static void Count(CountsByApp& counts, const std::string& appId, PMImpressionType type);
    static int CountOf(const CountsByApp& counts, const std::string& appId, PMImpressionType type);

    std::vector<Activity> activities; // open ones, the oldest first
    int nextId = 0;
    std::string lastAdDisplayed = "NONE";
    std::deque<std::string> last10AdsDisplayed;
    CountsByApp impressions;
    CountsByApp requests;
};

} // namespace PM
