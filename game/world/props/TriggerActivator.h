#pragma once

#include "engine/scene/Calls.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Makes its calls when the player's first collider has entered, and when his last has left.
class TriggerActivator final : public engine::Component {
    DESCRIBED(TriggerActivator)

public:
    std::string playerTag = "Player";
    engine::Calls onEnter;
    engine::Calls onExit;

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    void Forget(const engine::Handle<engine::Collider>& left);

    std::vector<engine::Handle<engine::Collider>> collidersInside;
};

} // namespace Lotmark
