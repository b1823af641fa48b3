#pragma once

#include "engine/scene/Component.h"

namespace TrafficSystem {

enum class SignState { PlayerOutsideZone, PlayerInZone, PlayerStoppedInZone, PlayerInZoneRed };

// A sign that judges the player when he drives along its z. Two SignTriggers below it watch him: the start
// line is the zone before the sign, and the end line lies inside that, at its far edge. After a rewind it
// knows what he had done there by then.
class Sign : public engine::Component {
    DESCRIBED(Sign)

public:
    // With the class of the sign.
    inline static engine::Event<const engine::Class&> SignViolation;
    inline static engine::Event<const engine::Class&> SignObedience;

    SignState State() const { return state; }
    void SetState(SignState newState);
    void Restart() { SetState(SignState::PlayerOutsideZone); }

    virtual void OnStartLineEnter();
    virtual void OnStartLineExit() { Restart(); }
    virtual void OnEndLineEnter() { Restart(); }

    void OnCreated() override;

protected:
    virtual void OnSignStateChanged() {} // also when it stays the same
    void OnSignViolation();
    void OnSignObedience();

private:
    SignState state = SignState::PlayerOutsideZone;
    engine::Subscription restarting;
};

// The player must come to a standstill between the lines.
class SignStop final : public Sign {
    DESCRIBED(SignStop)

public:
    void OnStartLineEnter() override;
    void OnEndLineEnter() override;

private:
    void OnSignStateChanged() override;
    void CheckStop();

    engine::Subscription checking;
};

// The player must not pass it.
class SignNoEntry final : public Sign {
    DESCRIBED(SignNoEntry)

public:
    void OnEndLineEnter() override;
};

} // namespace TrafficSystem
