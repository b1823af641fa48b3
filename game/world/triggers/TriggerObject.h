#pragma once

#include "game/world/triggers/TriggerVisitors.h"

namespace Lotmark {

class WaypointVisual;

// A volume that tells when the player's vehicle comes and goes: once, however many colliders that has.
// Who overrides a hook calls this one's too.
class TriggerObject : public engine::Component {
    DESCRIBED(TriggerObject)

public:
    std::string playerTag;      // of the vehicle's topmost object
    std::string visualTemplate; // path of its mark; empty: one that stands below it, if any

    engine::Event<engine::Handle<engine::Collider>> TriggerEnter;
    engine::Event<engine::Handle<engine::Collider>> TriggerExit;
    engine::Event<engine::Handle<engine::Collider>> TriggerStay; // during a visit, for whatever is inside

    // The volume and its mark. Switching it off ends a visit without an exit.
    virtual bool Enabled() const;
    virtual void SetTriggerEnabled(bool enabled);

    // It stands for the vehicle during a visit; none in between, and while the entry is told.
    const engine::Handle<engine::Collider>& ActiveCollider() const { return activeCollider; }

    void OnCreated() override;
    void OnDisabled() override { DropVisit(); }
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerStay(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

protected:
    virtual bool isCurrentPlayerVehicle(const engine::Collider& collider) const;
    virtual void InitVisuals();
    virtual void CallTriggerEnter(engine::Handle<engine::Collider> other) { TriggerEnter.Raise(other); }
    virtual void CallTriggerExit(engine::Handle<engine::Collider> other) { TriggerExit.Raise(other); }
    virtual void CallTriggerStay(engine::Handle<engine::Collider> other) { TriggerStay.Raise(other); }
    virtual void VisitDropped() {} // it ended without an exit: the trigger went off, or the car is gone

    void DropVisit(); // the next entry counts

    engine::Handle<engine::Collider> thisTrigger;
    engine::Handle<WaypointVisual> waypointVisualInstance; // may be none

private:
    TriggerVisitors vehicleParts;
    engine::Handle<engine::Collider> activeCollider;
    bool isVisited = false;
};

} // namespace Lotmark
