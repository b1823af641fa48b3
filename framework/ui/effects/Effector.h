#pragma once

#include "framework/ui/effects/EffectBehaviour.h"
#include "framework/ui/effects/EffectState.h"

#include <memory>

namespace Nembrio::Effects {

// Animates one property of its object for an effect, which adds it there.
class Effector : public engine::Component {
    DESCRIBED(Effector)

public:
    // False, with an error, for none and for a description of another kind.
    virtual bool AssignData(std::unique_ptr<Internal::EffectorData> description);

    // Takes the behaviour's progress through its own span and the curve, and shows the result.
    virtual void Process(const engine::Curve& defaultCurve, const Internal::EffectBehaviour& behaviour,
                         bool transition);
    virtual void ProcessPlayForward(float t, bool transition) = 0; // t may leave 0..1
    virtual void ProcessPlayReversed(float t, bool transition) { ProcessPlayForward(1 - t, transition); }
    virtual void Reset() = 0; // to the start state

    // The motion that a transition is about to make with it; idle when it is only put to a look.
    virtual void Announce(EffectState) {}
    // Lets the last step be seen without waiting for the late frame.
    virtual void Flush() {}

protected:
    float SpanProgress(const Internal::EffectBehaviour& behaviour) const; // 0..1

    template <class Kind>
    Kind& DataAs() const {
        engine::Check(internalData != nullptr, "the effector has no description");
        return static_cast<Kind&>(*internalData);
    }

private:
    std::unique_ptr<Internal::EffectorData> internalData;
};

} // namespace Nembrio::Effects
