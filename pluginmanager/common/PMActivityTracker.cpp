/*
 * Keeps a list of the partner activities that are running, draws it as labels for testers, and
 * counts requests and impressions for each app. The public static functions work on the one
 * component that Instance makes on first use. Starting an activity adds to the list and to a short
 * history of texts, while stopping takes away only the list entry. OnFrame decides whether labels
 * are wanted, and OnGui draws them.
 */
#include "pluginmanager/common/PMActivityTracker.h"

#include "engine/base/Text.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"

namespace PM {

using namespace engine;

DESCRIBE(PMActivityTracker) {
    c.Base<Component, GuiHook>();
}

namespace {

// Indexed by the value of PMActivityType, so the order must follow that enum: CacheBanner is 5 and
// finds "cache_banner".
constexpr std::array activityNames{"init_provider",      "show_interstitial", "show_banner", "show_video",
                                   "cache_interstitial", "cache_banner",      "cache_video"};

} // namespace

PMActivityTracker& PMActivityTracker::Instance() {
    static Handle<PMActivityTracker> instance;
    if (!instance) {
        Handle<PluginManager> manager = PluginManager::Instance();
        // The parent is chosen only while the handle is empty; a manager that appears later
        // doesn't take the object over.
        Handle<SceneObject> object = manager ? manager->Object().CreateChild("PMActivityTracker")
                                             : scenes.Active()->Create("PMActivityTracker");
        instance = object->Add<PMActivityTracker>();
        instance->guiDepth = 3;     // behind all other screens of testers
        instance->showsGui = false; // the first pass of immediate controls takes long
    }
    return *instance;
}

int PMActivityTracker::StartTrackPluginActivityAndGetId(PMActivityType type, const std::string& tag) {
    PMActivityTracker& tracker = Instance();
    int id = tracker.nextId++;
    tracker.lastAdDisplayed = std::string(activityNames[std::size_t(type)]) + " " + tag;
    tracker.activities.push_back({id, type, tag, tracker.lastAdDisplayed});
    tracker.last10AdsDisplayed.push_back(tracker.lastAdDisplayed);
    // Each call adds one text, so dropping one is enough: the eleventh pushes out the first.
    if (tracker.last10AdsDisplayed.size() > 10) tracker.last10AdsDisplayed.pop_front();
    // Undoes an earlier Disable, so any new activity brings the tracker back.
    tracker.SetEnabled(true);
    return id;
}

void PMActivityTracker::StopTrackPluginActivity(PMActivityType type, const std::string& tag) {
    Instance().Stop([&](const Activity& activity) { return activity.type == type && activity.tag == tag; });
}

void PMActivityTracker::StopTrackPluginActivity(int id) {
    Instance().Stop([&](const Activity& activity) { return activity.id == id; });
}

void PMActivityTracker::TrackBriefly(PMActivityType type, const std::string& tag) {
    int id = StartTrackPluginActivityAndGetId(type, tag);
    // Ends by id, because type and tag could also fit an older activity that is still open.
    AfterReal(1.5, [id] { StopTrackPluginActivity(id); });
}

// Entries are appended and searched from the front, so of two equal ones the older goes and the
// other stays. Without a match nothing changes, and stopping the same id twice has no further
// effect.
void PMActivityTracker::Stop(const std::function<bool(const Activity&)>& isMeant) {
    auto found = std::find_if(activities.begin(), activities.end(), isMeant);
    if (found != activities.end()) activities.erase(found);
}

const std::string& PMActivityTracker::LastAdDisplayed() {
    return Instance().lastAdDisplayed;
}

const std::deque<std::string>& PMActivityTracker::Last10AdsDisplayed() {
    return Instance().last10AdsDisplayed;
}

// An app seen for the first time starts with zeros. The slot for All is the total: after one
// ScreenAd and one All, slot 0 holds 2 and slot 6 holds 1. The type must not be Count, which is
// the size of the array and has no slot.
void PMActivityTracker::Count(CountsByApp& counts, const std::string& appId, PMImpressionType type) {
    Counts& ofApp = counts[appId];
    ++ofApp[std::size_t(PMImpressionType::All)];
    if (type != PMImpressionType::All) ++ofApp[std::size_t(type)];
}

void PMActivityTracker::TrackAppImpression(const std::string& appId, PMImpressionType type) {
    Count(Instance().impressions, appId, type);
}

void PMActivityTracker::TrackAppRequest(const std::string& appId, PMImpressionType type) {
    Count(Instance().requests, appId, type);
}

// Searches instead of using [], so asking about an unknown app gives 0 and leaves no entry behind.
int PMActivityTracker::CountOf(const CountsByApp& counts, const std::string& appId, PMImpressionType type) {
    auto found = counts.find(appId);
    return found == counts.end() ? 0 : found->second[std::size_t(type)];
}

int PMActivityTracker::CheckImpressionCount(const std::string& appId, PMImpressionType type) {
    return CountOf(Instance().impressions, appId, type);
}

int PMActivityTracker::CheckRequestCount(const std::string& appId, PMImpressionType type) {
    return CountOf(Instance().requests, appId, type);
}

void PMActivityTracker::Enable() {
    Instance().SetEnabled(true);
}

void PMActivityTracker::Disable() {
    Instance().SetEnabled(false);
}

void PMActivityTracker::OnFrame() {
    showsGui = PMLogger::Debug() && !activities.empty();
}

void PMActivityTracker::OnGui(Gui& gui) {
    float width = float(Screen::Width());
    float height = float(Screen::Height());
    for (std::size_t i = 0; i < activities.size(); ++i) {
        // The column grows upwards from the lower right: on a screen 800 pixels high the first
        // label begins at 740, the second at 700.
        Rect place = {0.85f * width, height - 60 - 40 * float(i), 0.1f * width, 40};
        std::string text = Replace(activities[i].text, "_", "_\u200B"); // may go on in the next line
        gui.Label(place, text, PMUtils::Fitted(Gui::Skin().label, text, place.Size()));
    }
}

} // namespace PM
