/*
 * Names the fields of an effect's description to the engine, from the shared container down to
 * single behaviours and effectors.
 */
#include "framework/ui/effects/EffectData.h"

namespace Nembrio::Effects {

DESCRIBE(BehaviourType) {
    c.VALUE(Play).VALUE(PlayReverse).VALUE(Wait).VALUE(Loop);
}
DESCRIBE(BehaviourData) {
    c.FIELD(behaviour).FIELD(lifetimeStart).FIELD(lifetimeEnd).FIELD(loopCount);
}
DESCRIBE(EffectData) {
    c.FIELD(mainEffectCurve).FIELD(ignoreTimeScale);
    c.FIELD(durationTime).FIELD(reverseDurationTimeEqual).FIELD(reverseDurationTime);
    c.FIELD(effectorData).FIELD(behaviour);
}
DESCRIBE(EffectDataContainer) {
    c.Base<engine::Resource>().FIELD(data);
}

namespace Internal {

// The kinds in EffectorKinds.h add no fields, only names for places in these lists, so this one
// description covers them all.
DESCRIBE(EffectorData) {
    c.FIELD(instanceTypeClass).FIELD(spanStart).FIELD(spanEnd);
    c.FIELD(overrideAnimationCurve).FIELD(animationCurve);
    c.FIELD(floatValues).FIELD(intValues).FIELD(vectorValues).FIELD(stringValues).FIELD(objectValues);
}

} // namespace Internal

} // namespace Nembrio::Effects
