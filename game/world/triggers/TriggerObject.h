#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// A volume that tells when the player's vehicle comes and goes: once, however many colliders that has.
class TriggerObject : public engine::Component {
    DESCRIBED(TriggerObject)

public:
    std::string playerTag; // of the vehicle's topmost object

    engine::Event<engine::Handle<engine::Collider>> TriggerEnter;
    engine::Event<engine::Handle<engine::Collider>> TriggerExit;

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

protected:
    virtual bool isCurrentPlayerVehicle(const engine::Collider& collider) const;

private:
    engine::Handle<engine::Collider> activeCollider;
};

} // namespace Lotmark
