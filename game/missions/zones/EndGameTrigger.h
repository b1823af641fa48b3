#pragma once

#include "game/world/triggers/TriggerObject.h"

namespace Lotmark {

// Where the player must not go: time runs back, and in a mission he has to pay for that or fail.
class EndGameTrigger : public TriggerObject {
    DESCRIBED(EndGameTrigger)

public:
    void OnCreated() override;

protected:
    // Not those of other players.
    bool isCurrentPlayerVehicle(const engine::Collider& collider) const override;
    virtual void HandleTriggerEnter(engine::Handle<engine::Collider> other);

private:
    engine::Routine RearmAfterRewind();
};

} // namespace Lotmark
