#pragma once

#include "engine/scene/Component.h"

namespace PM {

// Plays the motion that a template declares for its object: where it comes from and goes to, how it grows and
// turns.
class VelkanAnimationPMGUI : public engine::Component {
    DESCRIBED(VelkanAnimationPMGUI)

public:
    engine::Event<VelkanAnimationPMGUI&> AnimationFinished;
    engine::Event<VelkanAnimationPMGUI&> AnimationStopped;

    int sceneIconId = -999; // by which a promoted game's icon in the world is found; none below 0
    float animationTime = 0.5f;
    float startDelay = 0;

    void Play(float startTime = 0);
    void PlayReverse();
    void Rewind();
    void RewindReversed();
    void SetLastFrame();
    void SetLastFrameReversed();
    void Stop();
    void Hide();
    void InitStartValues();

    bool IsPlaying() const { return false; }
    bool IsDefined() const { return false; }
    engine::Vector3 GetScaleTo() const { return {1, 1, 1}; }
};

} // namespace PM
