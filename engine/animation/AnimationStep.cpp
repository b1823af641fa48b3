/*
 * Moves all enabled animation once a frame: animators first, then clip players, then looping
 * moves. Run goes through copied lists of handles and checks each before use, since events may
 * destroy what comes later. SendEvents finds the events between two clip times and calls their
 * methods on the object.
 */
#include "engine/animation/AnimationStep.h"

#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/LoopingMove.h"
#include "engine/base/Clock.h"
#include "engine/render/EnabledList.h"
#include "engine/scene/Frame.h"

namespace engine {
namespace {

constexpr float longestUnseen = 0.1f; // seconds in one go, while nobody looks

// The initializer registers the step before main begins; the value itself is not used.
[[maybe_unused]] const bool isAdded = [] {
    Frame::Add(Frame::Animation, 0, AnimationStep::Run);
    return true;
}();

// An event may end or add players, so each step works on a list of its own.
template <class T>
std::vector<Handle<T>>& Listed() {
    // Static, so its memory is used again each frame. The next call for the same type overwrites
    // it.
    static std::vector<Handle<T>> list;
    std::span<T* const> enabled = EnabledList<T>::All();
    list.assign(enabled.begin(), enabled.end());
    return list;
}

float Seconds(bool isReal) {
    return isReal ? Clock::UnscaledFrameTime() : FrameTime();
}

} // namespace

void AnimationStep::Run() {
    for (const Handle<Animator>& animator : Listed<Animator>()) {
        if (!animator) continue;
        bool isShown =
            animator->posesUnseen || animator->renderers.empty() || animator->IsSeen() || animator->isPoseDue;
        // Time is gathered while nobody looks, so none is lost: with frames of 0.03 s an unseen
        // animator moves every fourth frame, by 0.12 s.
        animator->secondsToMove += Seconds(animator->usesRealTime);
        if (!isShown && animator->secondsToMove < longestUnseen) continue;
        animator->Move(std::exchange(animator->secondsToMove, 0));
        // Move can send events that destroy the animator or make a pose due, so both are asked
        // again.
        if (animator && (isShown || animator->isPoseDue)) animator->ApplyPose();
    }
    for (const Handle<ClipPlayer>& player : Listed<ClipPlayer>()) {
        if (player) player->Advance(Seconds(player->usesRealTime));
    }
    for (const Handle<LoopingMove>& move : Listed<LoopingMove>()) {
        if (move) move->Advance(FrameTime());
    }
}

void SendEvents(const Clip& clip, float before, float after, ClipWrap wrap, SceneObject& object) {
    if (clip.events.empty() || before == after) return;
    Handle<SceneObject> target = &object;
    for (const ClipEvent& event : clip.events) {
        bool isPassed;
        // In a loop the rounded-up count of rounds changes when the event is passed. With length
        // 2, an event at 0.5 and a step from 2.4 to 2.6, it goes from 1 to 2. An event passed
        // several times in one step is sent once. Without a loop, an event at the clip's end is
        // also sent when the step stops exactly on it.
        if (wrap == ClipWrap::Loop && clip.length > 0)
            isPassed = std::ceil((after - event.time) / clip.length) !=
                       std::ceil((before - event.time) / clip.length);
        else
            isPassed = before <= event.time &&
                       (event.time < after || (event.time >= clip.length && after >= event.time));
        if (!isPassed || !target) continue;
        target->Send(event.method, event.text.empty() ? Value() : Value::Of(event.text));
    }
}

} // namespace engine
