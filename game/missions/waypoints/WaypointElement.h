#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector3.h"
#include "game/missions/finish/FinishConditionElement.h"

namespace Lotmark {
class WaypointVisual;
}
namespace Nembrio::UI {
class Label;
}

namespace GameFinishMonitor::Waypoints {

enum class VisitMode : std::int32_t { OrderedRequireAll = 0, OrderedAllowSkipping = 1, AnyOrder = 2 };
enum class SubgroupMode : std::int32_t { PickOne = 0 };

// Stands above waypoints, and says how they are visited.
class WaypointGroup final : public engine::Component {
    DESCRIBED(WaypointGroup)

public:
    int id = -1;                // groups are taken in this order
    int showWaypointsAhead = 2; // beyond the active one
    VisitMode visitMode = VisitMode::OrderedRequireAll;
    SubgroupMode subgroupMode = SubgroupMode::PickOne;

    engine::Vector3 Center() const;
};

// Only marks an object that holds some of a group's waypoints.
class WaypointSubgroup final : public engine::Component {
    DESCRIBED(WaypointSubgroup)
};

// One point of a route. Its trigger works only while it can be seen.
class WaypointElement : public FinishConditionElement {
    DESCRIBED(WaypointElement)

public:
    std::string templatePath; // of its visual
    int index = -1;           // within its group, from 0
    int group = 0;            // the place of its group among all
    bool isOptional = false;  // it is neither seen nor heard

    bool IsVisited = false;
    engine::Event<WaypointElement&> WaypointVisited; // again at each step while the player stays

    engine::Vector3 Center() const;
    const engine::Handle<Lotmark::WaypointVisual>& Visual() const { return visual; } // may be none
    bool IsSeen() const;

    void Init() override { SetupVisual(); }
    virtual void SetActive(float visibility);
    virtual void VisitWaypoint() { WaypointVisited.Raise(*this); }
    virtual void OnBecameActive() {}
    virtual void OnBecameInactive();

    // Over half a second, from when it has a visual. No colour means the visual's own.
    void AnimateWaypointVisibility(float target, std::optional<engine::Color> color = {});

protected:
    virtual void SetupVisual();
    virtual engine::Vector3 VisualSize();
    virtual bool KeepsTriggerWhileHidden() const { return false; }
    void HandleTriggerEnter(engine::Collider&) override {}
    void HandleTriggerExit() override {}

    engine::Handle<Lotmark::WaypointVisual> visual;

private:
    engine::Routine Fade(float target, std::optional<engine::Color> color);

    engine::RunningRoutine fading;
};

// A waypoint with a text that fades with it.
class LabeledWaypoint final : public WaypointElement {
    DESCRIBED(LabeledWaypoint)

public:
    std::string messageLocaleKey;
    engine::Handle<Nembrio::UI::Label> label;

    void SetActive(float visibility) override;

    void OnStarted() override;
};

} // namespace GameFinishMonitor::Waypoints
