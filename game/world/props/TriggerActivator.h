#pragma once

#include "engine/scene/Calls.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// Makes its calls when the first collider with its tag has entered, and when the last has left.
class TriggerActivator final : public engine::Component {
    DESCRIBED(TriggerActivator)

public:
    std::string playerTag = "Player"; // empty: whoever its layer meets
    engine::Calls onEnter;
    engine::Calls onExit;

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    void Forget(const engine::Handle<engine::Collider>& left);
    engine::Routine MissTheVanished();

    std::vector<engine::Handle<engine::Collider>> collidersInside;
};

} // namespace Lotmark
