#pragma once

#include "game/world/roads/Sign.h"

namespace TrafficSystem {

// A volume of the sign above it. The player's vehicle enters it with its first collider, and leaves with its
// last.
class SignTrigger : public engine::Component {
    DESCRIBED(SignTrigger)

public:
    void OnCreated() override { sign = GetAbove<Sign>(); }
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

protected:
    virtual void OnEnter() {}
    virtual void OnExit() {}

    engine::Handle<Sign> sign;

private:
    std::vector<engine::Handle<engine::Collider>> inside;
};

class SignStartLineTrigger final : public SignTrigger {
    DESCRIBED(SignStartLineTrigger)

    void OnEnter() override;
    void OnExit() override { sign->OnStartLineExit(); }
};

class SignEndLineTrigger final : public SignTrigger {
    DESCRIBED(SignEndLineTrigger)

    void OnEnter() override { sign->OnEndLineEnter(); }
};

} // namespace TrafficSystem
