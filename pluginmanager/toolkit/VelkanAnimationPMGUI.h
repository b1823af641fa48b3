#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/toolkit/AnimationContainerPMGUI.h"
#include "pluginmanager/toolkit/BoundsObjectPMGUI.h"

namespace PM {

enum class AnimationWrapMode : std::int32_t { None = 0, Loop = 1, PingPong = 2 };
enum class ActionOnAwake : std::int32_t { None = 0, Play = 1, Rewind = 2, Hide = 3 };
enum class TimeMode : std::int32_t { RealTime = 0, GameTime = 1 };

// Plays the motion that a template declares for its object: where it comes from and goes to, how it grows and
// turns.
class VelkanAnimationPMGUI : public engine::Component {
    DESCRIBED(VelkanAnimationPMGUI)

public:
    engine::Event<VelkanAnimationPMGUI&> AnimationFinished; // not of one that repeats
    engine::Event<VelkanAnimationPMGUI&> AnimationStopped;

    int sceneIconId = -999; // by which a promoted game's icon in the world is found; none below 0
    float animationTime = 0.5f;
    float startDelay = 0;
    AnimationWrapMode wrapMode = AnimationWrapMode::None;
    ActionOnAwake actionOnAwake = ActionOnAwake::None;
    TimeMode timeMode = TimeMode::RealTime;
    // What is placed at an edge of the screen; its rectangle if there is none.
    engine::Handle<BoundsObjectPMGUI> boundsObject;
    std::vector<AnimationDataPMGUI> animationData; // a move, a scale and a rotation
    float Speed = 1;                               // below 0 it plays from its end to its beginning

    // A new play ends the one before. Nothing on an object that is switched off.
    void Play(float startTime = 0);
    void PlayReverse();
    void Stop(); // where it is

    // These only show a moment.
    void Rewind() { ShowMoment(0, false); }
    void RewindReversed() { ShowMoment(0, true); }
    void SetLastFrame() { ShowMoment(animationTime, false); }
    void SetLastFrameReversed() { ShowMoment(animationTime, true); }
    bool SetAnimationTime(float targetTime); // whether it lies outside of the whole motion
    void Hide();

    // What "Current" values mean from now on.
    void InitStartValues();

    bool IsPlaying() const { return isPlaying; }
    float CurrentTime() const { return currentTime; }
    bool IsDefined() const { return !animationData.empty(); }
    bool IsTypeDefined(AnimationType type) const;
    AnimationDataPMGUI* GetDataOfType(AnimationType type); // none if it isn't declared; changes count from
                                                           // the next play on
    engine::Vector3 GetScaleTo() const;                    // as declared; 1 without a scale

    void OnCreated() override;
    void OnDisabled() override;

private:
    double GameTime() const;
    void ShowMoment(float time, bool isReversed);
    void Build(bool isReversed);
    void Begin(float startTime, bool isReversed);
    engine::Routine AnimationPlayer(float startTime, bool isReversed);

    std::pair<engine::Vector3, engine::Vector3> Positions(const AnimationDataPMGUI& data) const;
    std::pair<engine::Vector3, engine::Vector3> Scales(const AnimationDataPMGUI& data) const;
    engine::Box Bounds() const;
    engine::Vector3 FromScreen(const engine::Vector3& world) const; // to the parent's space

    struct StartValues {
        engine::Vector3 localPosition;
        engine::Vector3 position;
        engine::Vector3 localScale;
        engine::Vector3 localAngles;
    };
    std::optional<StartValues> start;
    std::vector<AnimationContainerPMGUI> animations;
    engine::RunningRoutine player;
    float currentTime = 0;
    bool isPlaying = false;
};

} // namespace PM
