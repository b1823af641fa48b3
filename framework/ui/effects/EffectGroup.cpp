/*
 * Drives the transition effects of one element from a single progress that runs from 0 to 1. Play
 * puts the effects at the starting look and starts a routine, which adds the elapsed time once a
 * frame and hands the resulting position to the effects that belong to the direction. Show and
 * hide share progress, mode and callbacks, so a turn only mirrors the progress and a running
 * routine carries on. Run, JumpTo and StopTransition all end in Complete, which clears the state
 * before it tells the caller.
 */
#include "framework/ui/effects/EffectGroup.h"

#include "engine/base/Guarded.h"
#include "framework/core/logging/Log.h"
#include "framework/ui/effects/Effect.h"
#include "framework/ui/windows/UIElement.h"

namespace Nembrio::Effects {

using namespace engine;

namespace {

constexpr float longestStep = 0.1f; // seconds: a hitch slows a transition down, it does not skip it

void WarnOfLostOwner() {
    Log::Warning(
        "The target Tarsel of Effect group is null, which means it has been destroyed outside normal "
        "Effect lifetime. Make sure this is intended.");
}

// A plain Transition effect runs both ways, from 0 to 1 on show and back on hide.
bool TakesPart(const Effect& effect, EffectState direction) {
    if (effect.controlMode == ControlMode::TransitionShow) return direction == EffectState::Forward;
    if (effect.controlMode == ControlMode::TransitionHide) return direction == EffectState::Reverse;
    return true;
}

// Sounds and particles of an effect that plays both ways belong to the show.
bool FiresIn(const Effect& effect, EffectState direction) {
    // True for a hide-only effect in reverse and for the others when going forward; a Transition
    // effect therefore stays silent on hide.
    return (effect.controlMode == ControlMode::TransitionHide) == (direction == EffectState::Reverse);
}

// Looks below the object, not at it, and does not enter inactive children, so a carrier under an
// inactive parent does not count.
bool HasActiveBelow(const SceneObject& object, const Class& type) {
    return std::ranges::any_of(object.Children(), [&](const Ref<SceneObject>& child) {
        return child->IsActiveSelf() && (child->Get(type) || HasActiveBelow(*child, type));
    });
}

// The starting object is taken without a test, so a root that carries the obscuring class still
// counts. A child that carries it is left out with its whole subtree.
void Collect(const SceneObject& object, const Class& obscuring, bool inactiveToo,
             std::vector<const SceneObject*>& found) {
    found.push_back(&object);
    for (const Ref<SceneObject>& child : object.Children()) {
        if ((inactiveToo || child->IsActiveSelf()) && !child->Get(obscuring))
            Collect(*child, obscuring, inactiveToo, found);
    }
}

} // namespace

DESCRIBE(EffectGroup) {
    c.Base<Described>();
}

std::vector<const SceneObject*> EffectGroup::ObjectsNotObscuredBy(Handle<Component> root,
                                                                  const Class& obscuring) {
    std::vector<const SceneObject*> found;
    if (root) Collect(root->Object(), obscuring, HasActiveBelow(root->Object(), obscuring), found);
    return found;
}

// By index, because an effect may run code that collects further ones. One that fails must not keep the
// transition from ending.
template <class Action>
void EffectGroup::ForEachEffect(const Action& action) {
    for (std::size_t i = 0; i < effects.size(); ++i) {
        Effect* effect = effects[i].Get();
        if (!effect || effect->controlMode == ControlMode::Independent) continue;
        Guarded("a transition effect", [&] { action(*effect); });
    }
}

// Does nothing while the tree is unchanged. Otherwise it drops dead handles and adds only effects
// not yet listed, so that none is stepped twice in a frame.
void EffectGroup::RecacheEffects() {
    if (!rootBehaviour) return;
    const SceneObject& root = rootBehaviour->Object();
    if (collectedTreeVersion == root.TreeVersion()) return;
    std::erase_if(effects, [](const Handle<Effect>& effect) { return !effect; });
    for (Handle<Effect> effect :
         GetComponentsNotObscuredBy<Effect>(rootBehaviour, ClassOf<UI::UIElement>())) {
        if (std::ranges::find(effects, effect) == effects.end()) effects.push_back(effect);
    }
    ForEachEffect([](Effect& effect) { effect.Initialize(); });
    // Read after Initialize, so that a change to the tree made there does not by itself cause
    // another collection.
    collectedTreeVersion = root.TreeVersion();
}

void EffectGroup::PlayShowTransition(Callback success, Callback fail) {
    Play(EffectState::Forward, std::move(success), std::move(fail));
}

void EffectGroup::PlayHideTransition(Callback success, Callback fail) {
    Play(EffectState::Reverse, std::move(success), std::move(fail));
}

// A call in the running direction keeps the progress and replaces the callbacks, without calling
// the old ones.
void EffectGroup::Play(EffectState target, Callback success, Callback fail) {
    bool isNew = currentTransitionMode != target;
    if (currentTransitionMode == EffectState::Idle) {
        progress = 0;
    } else if (isNew) {
        // The old transition is over before its callback runs, which may well stop this group.
        float turned = 1 - Clamp01(progress);
        Callback interrupted = std::move(failCallback);
        ResetStatus();
        if (interrupted) interrupted();
        progress = turned;
    }
    if (!rootBehaviour) {
        ResetStatus();
        WarnOfLostOwner();
        if (fail) fail();
        return;
    }
    currentTransitionMode = target;
    successCallback = std::move(success);
    failCallback = std::move(fail);
    RecacheEffects();
    if (isNew) {
        // This order matters: ShowSilently announces Idle to the effects, which would undo what
        // Arm announces.
        ShowSilently(progress);
        Arm();
    }
    // Run reads the mode and progress afresh in each step, so after a turn the old routine serves
    // the new direction.
    if (routine.IsRunning()) return;
    RunningRoutine started = Start(Run());
    if (!started.HasEnded()) routine = started; // else its callback may have begun the next
}

void EffectGroup::Arm() {
    ForEachEffect([this](Effect& effect) {
        if (FiresIn(effect, currentTransitionMode)) effect.Announce(currentTransitionMode);
    });
}

// It belongs to no component, so that it is still there to end the transition when the owner is not.
Routine EffectGroup::Run() {
    // Holds a reference to the group while the routine lives, even if its owner lets go of it.
    Ref<EffectGroup> self(this);
    while (progress < 1 && IsOwnerActive()) {
        Advance();
        co_await NextFrame();
    }
    // Also reached when the owner went inactive or died halfway, hence the jump to the end look.
    ShowSilently(1);
    Complete();
}

void EffectGroup::Advance() {
    float seconds = currentTransitionMode == EffectState::Reverse ? HideTransitionTime : ShowTransitionTime;
    // With a time of 0.25 s, a frame of 0.5 s counts as 0.1 s and adds 0.4, so even the slowest
    // frames take three steps: 0.4, 0.8, 1.2. Position clamps the excess. A time of zero or less
    // ends the transition in one step.
    progress = seconds > 0 ? progress + std::min(Clock::UnscaledFrameTime(), longestStep) / seconds : 1;
    ForEachEffect([this](Effect& effect) {
        if (TakesPart(effect, currentTransitionMode)) effect.SetProgress(Position());
    });
}

float EffectGroup::Position() const {
    return Clamp01(currentTransitionMode == EffectState::Reverse ? 1 - progress : progress);
}

// Effects of the other direction stand fully shown.
void EffectGroup::ShowSilently(float newProgress) {
    progress = newProgress;
    ForEachEffect([this](Effect& effect) {
        // Comes before Seek, so that the effectors know the coming change of look is no motion.
        effect.Announce(EffectState::Idle);
        effect.Seek(TakesPart(effect, currentTransitionMode) ? Position() : 1);
        effect.Flush(); // the late frame may be over
    });
}

// The mode is set first because Position depends on it: progress 1 means position 1 for a show and
// 0 for a hide.
void EffectGroup::JumpTo(EffectState target) {
    currentTransitionMode = target;
    RecacheEffects();
    ShowSilently(1);
    Complete();
}

void EffectGroup::StopTransition() {
    if (routine.IsRunning() && !rootBehaviour) WarnOfLostOwner();
    Complete();
}

// The routine is let go and the state cleared before the callback runs, so a callback that plays
// the next transition does not have it wiped out afterwards.
void EffectGroup::Complete() {
    std::exchange(routine, {}).Stop();
    Callback success = std::move(successCallback);
    ResetStatus();
    if (success) success();
}

void EffectGroup::ResetStatus() {
    successCallback = nullptr;
    failCallback = nullptr;
    currentTransitionMode = EffectState::Idle;
}

} // namespace Nembrio::Effects
