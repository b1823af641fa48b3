#pragma once

#include "framework/ui/effects/Effector.h"

namespace Nembrio::Effects {

// Who drives an effect: its own commands, or the show and hide of the element above it.
enum class ControlMode { Independent = 0, Transition = 1, TransitionShow = 2, TransitionHide = 3 };

// Fades, scales, turns, slides or shakes an object, and fires sounds and particles on the way.
//
//     <Effect controlMode="Transition" container="Effects/Fade"/>
class Effect final : public engine::Component {
    DESCRIBED(Effect)

public:
    engine::Ref<EffectDataContainer> container; // counts in place of `data`
    EffectData data;
    ControlMode controlMode = ControlMode::Independent;
    engine::Handle<engine::SceneObject> targetPivRel; // what moves; none: its own object
    bool overrideDataTime = true;                     // these three count in place of the description's
    float durationTime = 1;                           // seconds
    bool reverseDurationTimeEqual = true;
    float reverseDurationTime = 1;
    bool playAutomatically = false;
    std::string effectTag;

    // A play has come to its end by itself.
    engine::Event<> PlayFinished;
    engine::Event<> PlayReverseFinished;

    static engine::Handle<Effect> GetEffectWithTag(const engine::SceneObject& object, std::string_view tag);

    void Initialize(); // once; whatever needs it does it

    // For independent effects; the others refuse with a warning. A play in the other direction turns round
    // where it stands.
    void Play() { PlayTowards(EffectState::Forward); }
    void PlayReverse() { PlayTowards(EffectState::Reverse); }
    void Restart();
    void Stop();     // the look stays, and nobody is told
    void Pause();    // the next play goes on from here
    void StopLoop(); // this pass is the last
    void CancelLoop() { StopLoop(); }
    void ResetEffect(); // shows the start
    void Skip();        // shows the end; a play finishes in the next frame

    // Shows the first behaviour that t moves. The next step of a play overwrites it.
    void SetProgress(float t);
    // Jumps to this progress and shows it; a play goes on from there.
    void Seek(float t);

    // For transitions: see Effector.
    void Announce(EffectState motion);
    void Flush();

    bool IsPlaying() const { return routine.IsRunning(); }
    EffectState State() const { return state; }
    float Progress() const { return progress; } // 0..1 of the pass, in its own direction
    engine::SceneObject& ExecutingPivRel() const { return targetPivRel ? *targetPivRel : Object(); }
    const EffectData& Description() const { return container ? container->data : data; }
    float DurationTime() const { return overrideDataTime ? durationTime : Description().durationTime; }
    void SetDurationTime(float seconds); // without `overrideDataTime` for all who share the description
    float ReverseDurationTime() const;
    float DeltaTime() const;

    template <class T>
    engine::Handle<T> GetEffector() {
        return engine::As<T>(GetEffector(engine::ClassOf<T>()));
    }

    void OnStarted() override;
    void OnDestroyed() override { DropRoutine(); }

private:
    engine::Handle<Effector> GetEffector(const engine::Class& type);
    bool IsIndependent() const { return controlMode == ControlMode::Independent; }
    bool AcceptsCommand() const;

    void WatchObject();
    void OnObjectDisabled();
    void OnObjectEnabled();
    void CreateEffectors();

    void PlayTowards(EffectState target);
    engine::Routine Run();
    void Finish();
    void DropRoutine();
    void ResetState();
    void CheckLoop(Internal::EffectBehaviour& behaviour);

    float Position() const { return state == EffectState::Reverse ? 1 - progress : progress; }
    Internal::EffectBehaviour& InWalkingOrder(std::size_t index);
    void Apply(Internal::EffectBehaviour& behaviour);
    void ApplyAllBegun();
    template <class Action>
    void ForEachEffector(const Action& action);

    std::vector<engine::Handle<Effector>> effectors;
    std::vector<Internal::EffectBehaviour> behaviours;
    engine::RunningRoutine routine;
    EffectState state = EffectState::Idle;
    float progress = 0;
    bool isInitialized = false;
    bool wasPaused = false; // by its object going inactive
    bool triggerLoop = true;
};

} // namespace Nembrio::Effects
