/*
 * Plays a set of effectors forwards or in reverse. Initialize builds the effectors and behaviours
 * from the description on first use. A play command then starts Run on the host, which raises
 * `progress` towards 1 each frame and passes the position to SetProgress; there the behaviours are
 * resolved and at most one moves the shared effectors. Finish settles the end, resets the state
 * and raises the event. An effect that is not independent refuses the play commands and has its
 * position set from outside.
 */
#include "framework/ui/effects/Effect.h"

#include "framework/core/Core.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/host/TarselWatcher.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/effects/EffectorKinds.h"

namespace Nembrio::Effects {

using namespace engine;
using namespace Internal;

DESCRIBE(ControlMode) {
    c.VALUE(Independent).VALUE(Transition).VALUE(TransitionShow).VALUE(TransitionHide);
}
DESCRIBE(Effect) {
    c.Base<Component>();
    c.FIELD(container).FIELD(data).FIELD(controlMode).FIELD(targetPivRel);
    c.FIELD(overrideDataTime).FIELD(durationTime).FIELD(reverseDurationTimeEqual).FIELD(reverseDurationTime);
    c.FIELD(playAutomatically).FIELD(effectTag);
    c.METHOD(Play).METHOD(PlayReverse).METHOD(Restart).METHOD(Stop).METHOD(Pause);
    c.METHOD(StopLoop).METHOD(CancelLoop).METHOD(ResetEffect).METHOD(Skip).METHOD(SetProgress);
}

Handle<Effect> Effect::GetEffectWithTag(const SceneObject& object, std::string_view tag) {
    for (Handle<Effect> effect : object.GetAll<Effect>()) {
        if (effect->effectTag == tag) return effect;
    }
    return nullptr;
}

Handle<Effector> Effect::GetEffector(const Class& type) {
    Initialize();
    for (Handle<Effector> effector : effectors) {
        // Only the exact class matches, not one derived from it.
        if (effector && &effector->GetClass() == &type) return effector;
    }
    return nullptr;
}

void Effect::SetDurationTime(float seconds) {
    // Without an override the time goes into the container's data, where other users of the
    // container see it too.
    EffectData& description = container ? container->data : data;
    (overrideDataTime ? durationTime : description.durationTime) = seconds;
}

float Effect::ReverseDurationTime() const {
    if (overrideDataTime) return reverseDurationTimeEqual ? durationTime : reverseDurationTime;
    const EffectData& description = Description();
    return description.reverseDurationTimeEqual ? description.durationTime : description.reverseDurationTime;
}

float Effect::DeltaTime() const {
    return Description().ignoreTimeScale ? Clock::UnscaledFrameTime() : FrameTime();
}

// Guards the commands that would change a run. SetProgress, Seek, Announce and Flush do not ask,
// as they also serve effects that are not independent.
bool Effect::AcceptsCommand() const {
    if (IsIndependent()) return true;
    Log::Warning(
        "Can't execute Effect command for independent effects, because it's a transition effect instance");
    return false;
}

template <class Action>
void Effect::ForEachEffector(const Action& action) {
    // Adds the object's path to the message. The effectors after the failed one are left out of
    // this round.
    try {
        for (const Handle<Effector>& handle : effectors) {
            if (Effector* effector = handle.Get()) action(*effector);
        }
    } catch (const std::exception& error) {
        Exceptions::Throw(
            std::runtime_error("An effector of " + Object().Path() + " failed: " + error.what()));
    }
}

void Effect::OnStarted() {
    Initialize();
    if (playAutomatically && IsIndependent()) Play();
}

void Effect::Initialize() {
    // The flag is set before the work, so a call that comes back here during the setup returns at
    // once.
    if (std::exchange(isInitialized, true)) return;
    CreateEffectors();
    if (!IsIndependent()) {
        // One default behaviour gives SetProgress and Seek something to resolve. No watcher is
        // needed, as this effect runs no routine of its own.
        behaviours.emplace_back();
        return;
    }
    WatchObject();
    for (const BehaviourData& description : Description().behaviour) behaviours.push_back({description});
    if (!behaviours.empty()) Apply(behaviours.front());
}

void Effect::CreateEffectors() {
    for (const EffectorData& description : Description().effectorData) {
        std::unique_ptr<EffectorData> typed = MakeTyped(description);
        const Class& type = typed->InstanceType();
        // The plain base class means that the data has no effector kind of its own; the entry is
        // skipped and the others are still created.
        if (&type == &ClassOf<Effector>()) {
            Log::Warning("Can't instantiate effector for data. The effector type is not supported.", this);
            continue;
        }
        Handle<Effector> effector = As<Effector>(ExecutingPivRel().Add(type));
        effector->AssignData(std::move(typed));
        effectors.push_back(effector);
    }
}

void Effect::WatchObject() {
    Handle<TarselWatcher> watcher = ExecutingPivRel().GetOrAdd<TarselWatcher>();
    watcher->Disabled.Add(this, &Effect::OnObjectDisabled);
    watcher->Enabled.Add(this, &Effect::OnObjectEnabled);
    watcher->Destroyed.Add(this, &Effect::DropRoutine);
}

void Effect::OnObjectDisabled() {
    if (!IsPlaying()) return;
    routine.Stop();
    // Marks only a run that was playing when the object was disabled, so enabling it does not
    // start one that was not.
    wasPaused = true;
}

void Effect::OnObjectEnabled() {
    if (std::exchange(wasPaused, false)) routine.Resume();
}

void Effect::PlayTowards(EffectState target) {
    if (!AcceptsCommand()) return;
    Initialize();
    // `progress` counts what is done in the present direction, so turning round mirrors it. At 0.3
    // forward, the reverse starts at 0.7 and has 0.3 left to go. From Idle it starts at 0.
    if (state != target) progress = state == EffectState::Idle ? 0 : 1 - progress;
    state = target;
    triggerLoop = true;
    // A run that is paused or still going is carried on, with the new direction, instead of
    // starting a second one beside it.
    if (!routine.HasEnded()) return routine.Resume();
    if (!Core::TarselHost()) return;
    RunningRoutine started = Core::TarselHost()->StartRoutine(Run());
    if (!started.HasEnded()) routine = started; // else those it told of its end may have begun the next
}

Routine Effect::Run() {
    SetProgress(Position());
    // SetProgress may put `progress` back to 0 for a loop, which keeps this going.
    while (progress < 1) {
        // Read anew each frame, because the direction can change in the middle of a run.
        float seconds = state == EffectState::Reverse ? ReverseDurationTime() : DurationTime();
        // A duration of 0.5 and a frame of 0.1 add 0.2. A duration of zero or less ends the run at
        // once and avoids the division.
        progress = seconds > 0 ? progress + DeltaTime() / seconds : 1;
        SetProgress(Position());
        co_await NextFrame();
    }
    Finish();
}

void Effect::Finish() {
    // Kept because ResetState makes the state Idle before the event goes out. That order lets a
    // handler start the next play straight away.
    bool wasForward = state == EffectState::Forward;
    for (EffectBehaviour& behaviour : behaviours) {
        behaviour.Resolve(wasForward ? 1 : 0);
        behaviour.LoopCount = 0;
    }
    // A long frame may have passed whole behaviours by.
    auto isMissed = [](const EffectBehaviour& behaviour) {
        return behaviour.isUnapplied && behaviour.MovesEffectors();
    };
    if (std::ranges::any_of(behaviours, isMissed)) ApplyAllBegun();
    ResetState();
    (wasForward ? PlayFinished : PlayReverseFinished).Raise();
}

void Effect::DropRoutine() {
    // With the member emptied, the next play starts a new routine instead of resuming this one.
    std::exchange(routine, {}).Stop();
}

void Effect::ResetState() {
    DropRoutine();
    for (EffectBehaviour& behaviour : behaviours) behaviour.Reset();
    progress = 0;
    state = EffectState::Idle;
    wasPaused = false;
    triggerLoop = true;
}

void Effect::Restart() {
    if (!AcceptsCommand()) return;
    // Read before ResetState clears it, so a reverse run restarts in reverse, from progress 0.
    EffectState direction = state == EffectState::Idle ? EffectState::Forward : state;
    ResetState();
    PlayTowards(direction);
}

void Effect::Stop() {
    if (AcceptsCommand()) ResetState();
}

void Effect::Pause() {
    // The routine is kept, so a later play resumes it where it was.
    if (AcceptsCommand()) routine.Stop();
}

void Effect::StopLoop() {
    // The present pass still runs to its end and then finishes. The next play command turns
    // looping on again.
    if (AcceptsCommand()) triggerLoop = false;
}

void Effect::ResetEffect() {
    if (!AcceptsCommand()) return;
    Initialize();
    // The routine is not stopped, so an effect that is playing goes on from here.
    progress = 0;
    for (EffectBehaviour& behaviour : behaviours) {
        behaviour.Resolve(0);
        if (behaviour.MovesEffectors()) ForEachEffector([](Effector& effector) { effector.Reset(); });
        Apply(behaviour);
    }
}

void Effect::Skip() {
    if (!AcceptsCommand()) return;
    Initialize();
    // A routine that is running leaves its loop at its next step and goes on to Finish.
    progress = 1;
    for (EffectBehaviour& behaviour : behaviours) {
        behaviour.Resolve(1);
        Apply(behaviour);
    }
}

void Effect::SetProgress(float t) {
    Initialize();
    bool wasApplied = false;
    for (std::size_t i = 0; i < behaviours.size(); ++i) {
        EffectBehaviour& behaviour = InWalkingOrder(i);
        behaviour.Resolve(Clamp01(t));
        // The behaviours share the effectors, so only the first one in walking order that has
        // something to do moves them. The others are still resolved to keep their progress
        // current.
        if (!wasApplied && behaviour.ShouldProcess()) {
            Apply(behaviour);
            wasApplied = true;
        }
        if (triggerLoop && behaviour.Data.behaviour == BehaviourType::Loop) CheckLoop(behaviour);
    }
}

void Effect::Seek(float t) {
    // Unlike SetProgress, a seek stores the progress, checks no loops and applies more than one
    // behaviour, since a jump may pass several.
    Initialize();
    progress = Clamp01(t);
    for (EffectBehaviour& behaviour : behaviours) behaviour.Resolve(Position());
    ApplyAllBegun();
}

void Effect::CheckLoop(EffectBehaviour& behaviour) {
    if (!IsIndependent() || progress < 1) return;
    // A count of zero or less repeats without end. With 3, the first two passes set `progress`
    // back to 0, and the third leaves it at 1 so that Run ends.
    bool wasLastPass = behaviour.Data.loopCount > 0 && ++behaviour.LoopCount >= behaviour.Data.loopCount;
    if (!wasLastPass) progress = 0;
}

EffectBehaviour& Effect::InWalkingOrder(std::size_t index) {
    // In reverse the last behaviour comes first: of three, index 0 gives number 2.
    return behaviours[state == EffectState::Reverse ? behaviours.size() - 1 - index : index];
}

void Effect::Apply(EffectBehaviour& behaviour) {
    behaviour.isUnapplied = false;
    if (!behaviour.MovesEffectors()) return;
    const Curve& curve = Description().mainEffectCurve;
    ForEachEffector([&](Effector& effector) { effector.Process(curve, behaviour, !IsIndependent()); });
}

// All behaviours share the effectors, so the last one that has begun decides the look. Before any has, the
// first does.
void Effect::ApplyAllBegun() {
    float start = state == EffectState::Reverse ? 1 : 0;
    bool hasLook = false;
    for (std::size_t i = 0; i < behaviours.size(); ++i) {
        EffectBehaviour& behaviour = InWalkingOrder(i);
        // Progress equal to `start` means not yet begun in this direction. Forward with 1, 0.4 and
        // 0, the first two are applied in turn and the third is skipped, so the second decides,
        // provided both move the effectors.
        if (hasLook && behaviour.Progress == start) continue;
        Apply(behaviour);
        hasLook |= behaviour.MovesEffectors();
    }
}

void Effect::Announce(EffectState motion) {
    Initialize();
    ForEachEffector([motion](Effector& effector) { effector.Announce(motion); });
}

void Effect::Flush() {
    // Needs no Initialize: before the first use there are no effectors, and so nothing to flush.
    ForEachEffector([](Effector& effector) { effector.Flush(); });
}

} // namespace Nembrio::Effects
