/*
 * Checks and keeps the description of an effector, and turns a behaviour's progress into the value
 * that the derived class shows. AssignData must have succeeded before Process, since DataAs checks
 * for a description.
 */
#include "framework/ui/effects/Effector.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(Effector) {
    c.Base<Component>();
}

bool Effector::AssignData(std::unique_ptr<EffectorData> description) {
    if (!description) {
        Log::Error("The assigned data is null. Effector can't work properly w/o it. It won't be created.",
                   this);
        return false;
    }
    // The class must match exactly; a base or derived one is refused. A refused description is
    // destroyed on return, and an earlier one stays in place.
    if (&description->InstanceType() != &GetClass()) {
        Log::ErrorFormat(this, "The assigned data can't be cast to {0}Data. Assuming defaults.",
                         std::string(GetClass().ShortName()));
        return false;
    }
    internalData = std::move(description);
    return true;
}

float Effector::SpanProgress(const EffectBehaviour& behaviour) const {
    const auto& data = DataAs<EffectorData>();
    return Math::TransformedLerp(data.spanStart, data.spanEnd, 0, 1, behaviour.Progress, true);
}

void Effector::Process(const Curve& defaultCurve, const EffectBehaviour& behaviour, bool transition) {
    const auto& data = DataAs<EffectorData>();
    const Curve& curve = data.overrideAnimationCurve ? data.animationCurve : defaultCurve;
    // With a span of 0.5 to 1, a progress of 0.75 gives 0.5, and a t squared curve makes that
    // 0.25. Played in reverse, the default ProcessPlayReversed passes on 0.75.
    float t = curve.Evaluate(SpanProgress(behaviour));
    if (behaviour.Data.behaviour == BehaviourType::Play)
        ProcessPlayForward(t, transition);
    else
        ProcessPlayReversed(t, transition);
}

} // namespace Nembrio::Effects
