#pragma once

#include "framework/ui/effects/EffectData.h"
#include "framework/ui/effects/Math.h"

namespace Nembrio::Effects::Internal {

// Where one behaviour of an effect stands.
struct EffectBehaviour {
    BehaviourData Data;
    float Progress = 0; // 0..1 of its own lifetime
    float lastProgress = -1;
    int LoopCount = 0;        // passes done
    bool isUnapplied = false; // it has moved since its effectors last followed it

    bool ShouldProcess() const { return lastProgress != Progress; }
    bool MovesEffectors() const {
        return Data.behaviour == BehaviourType::Play || Data.behaviour == BehaviourType::PlayReverse;
    }

    void Resolve(float effectProgress) {
        lastProgress = Progress;
        Progress = engine::Clamp01(
            Math::TransformedLerp(Data.lifetimeStart, Data.lifetimeEnd, 0, 1, effectProgress, false));
        isUnapplied |= ShouldProcess();
    }
    void Reset() {
        Progress = 0;
        lastProgress = -1;
        isUnapplied = false;
    }
};

} // namespace Nembrio::Effects::Internal
