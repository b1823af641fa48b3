#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
class Slider;
} // namespace Nembrio::UI

namespace Lotmark {

class WaypointObjective;

// The HUD's caption and count of a route.
class WaypointsProgressDisplay final : public engine::Component {
    DESCRIBED(WaypointsProgressDisplay)

public:
    engine::Handle<Nembrio::UI::Label> textLabel;
    engine::Handle<Nembrio::UI::Label> progressLabel;
    engine::Handle<Nembrio::UI::Slider> slider; // may be none

    void SetProgress(std::string_view textKey, int current, int max); // without numbers below 0
    void UpdateProgress(int progress, int max);

private:
    void ShowNumbers(bool shown, int current, int max);
};

// Stands in a level, and has the HUD show how far the player has come on its route.
class WaypointsProgressDisplaying final : public engine::Component {
    DESCRIBED(WaypointsProgressDisplaying)

public:
    int waypointsOffset = 0;  // added to both numbers; -2 makes the first two waypoints a lead-in
    std::string textKey;      // the captions: on the way,
    std::string startTextKey; // during the lead-in (may be empty)
    std::string lastKey;      // with only the last waypoint left (may be empty),
    std::string endKey;       // and after it (may be empty)

    void OnStarted() override;
    void OnDestroyed() override;

private:
    void Refresh();

    engine::Handle<WaypointObjective> objective;
    engine::Handle<WaypointsProgressDisplay> display;
};

} // namespace Lotmark
