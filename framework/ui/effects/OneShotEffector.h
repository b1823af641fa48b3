#pragma once

#include "framework/ui/effects/Effector.h"

namespace Nembrio::Effects {

// Base of effectors that fire once when the motion enters their span.
class OneShotEffector : public Effector {
    DESCRIBED(OneShotEffector)

public:
    void Process(const engine::Curve& defaultCurve, const Internal::EffectBehaviour& behaviour,
                 bool transition) override;
    void ProcessPlayForward(float t, bool transition) override;
    void ProcessPlayReversed(float t, bool transition) override { ProcessPlayForward(t, transition); }
    void Reset() override;
    void Announce(EffectState newMotion) override;

protected:
    virtual bool Fire() = 0; // false: it could not, and tries again in the next step
    virtual void Silence() = 0;

private:
    EffectState motion = EffectState::Forward;
    bool hasPlayed = false;
};

} // namespace Nembrio::Effects
