#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/world/triggers/TriggerObject.h"

namespace Nembrio::UI {
class IWindow;
}

namespace Lotmark {

// Fires once a visit, when the player has stood in it for a moment. A ring on the HUD shows the wait.
// It belongs on the layer "Waypoint", which ghosts meet too: who stands in another's car has not left.
class StayInsideTrigger : public TriggerObject {
    DESCRIBED(StayInsideTrigger)

public:
    static constexpr const char* windowKey = "MissionStartTimer";

    // Key of the temporary property with the progress, 0 to 1.
    std::string missionTimer = "missionSelectTimer";

    engine::Event<> OnTimerEnd;

    static bool IsStopped(); // the player's vehicle

    void OnCreated() override;

protected:
    virtual void HandleTriggerEnter(engine::Handle<engine::Collider> other);
    virtual void HandleTriggerExit(engine::Handle<engine::Collider> other);
    virtual void HandleTriggerStay(engine::Handle<engine::Collider> other);
    virtual void CallTimerEnd() { OnTimerEnd.Raise(); }
    void VisitDropped() override { HideRing(); }

    bool timeEndHandled = false; // in this visit

private:
    void ShowRing();
    void HideRing();

    engine::Ref<Nembrio::SmartProperty<float>> progress;
    engine::Handle<Nembrio::UI::IWindow> window; // while it shows the ring
    float timeToStart = 1;                       // seconds
    float timeStood = 0;                         // seconds
};

} // namespace Lotmark
