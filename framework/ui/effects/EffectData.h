#pragma once

#include "engine/scene/Resources.h"
#include "framework/ui/effects/EffectorData.h"

namespace Nembrio::Effects {

enum class BehaviourType { Play = 0, PlayReverse = 1, Wait = 2, Loop = 3 };

// What an effect does during one part of its duration.
struct BehaviourData {
    BehaviourType behaviour = BehaviourType::Play;
    float lifetimeStart = 0; // 0..1 of the effect's progress
    float lifetimeEnd = 1;
    int loopCount = 0; // passes in all; 0: without end
};

// Describes an effect: what moves, when and for how long. A copy shares nothing with it.
struct EffectData {
    engine::Curve mainEffectCurve = {{{0, 0, 0, 0}, {1, 1, 2, 2}}}; // t squared
    bool ignoreTimeScale = true;
    float durationTime = 1; // seconds
    bool reverseDurationTimeEqual = true;
    float reverseDurationTime = 1;
    std::vector<Internal::EffectorData> effectorData;
    std::vector<BehaviourData> behaviour; // transitions need none
};

// A description in a file of its own, for all effects that look alike: see `content/Effects`.
class EffectDataContainer final : public engine::Resource {
    DESCRIBED(EffectDataContainer)

public:
    EffectData data;
};

} // namespace Nembrio::Effects
