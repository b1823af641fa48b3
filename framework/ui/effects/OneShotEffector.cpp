#include "framework/ui/effects/OneShotEffector.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(OneShotEffector) {
    c.Base<Effector>();
}

void OneShotEffector::Process(const Curve& defaultCurve, const EffectBehaviour& behaviour, bool transition) {
    if (motion == EffectState::Forward) Effector::Process(defaultCurve, behaviour, transition);
    if (motion == EffectState::Reverse) ProcessPlayForward(1 - SpanProgress(behaviour), transition);
}

void OneShotEffector::ProcessPlayForward(float t, bool) {
    hasPlayed = t > 0 && (hasPlayed || Fire());
}

void OneShotEffector::Reset() {
    Silence();
    hasPlayed = false;
}

void OneShotEffector::Announce(EffectState newMotion) {
    motion = newMotion;
    hasPlayed = false;
}

} // namespace Nembrio::Effects
