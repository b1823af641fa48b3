#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/effects/EffectState.h"

namespace Nembrio::Effects {

class Effect;

// Plays all transition effects below an element as one show or hide. A transition always ends: when the
// element is or becomes inactive, it takes its end look and succeeds.
//
//     group = engine::Make<EffectGroup>(this);
//     group->ShowTransitionTime = 0.25f;
//     group->PlayShowTransition({this, &Panel::Shown}, {this, &Panel::Interrupted});
class EffectGroup final : public engine::Described {
    DESCRIBED(EffectGroup)

public:
    using Callback = engine::Delegate<void()>; // one whose owner has died is left out

    explicit EffectGroup(engine::Handle<engine::Component> owner) : rootBehaviour(owner) {}

    float ShowTransitionTime = 0; // real seconds
    float HideTransitionTime = 0;

    // Turns a transition in the other direction round where it stands; that one fails. One in the same
    // direction goes on with the new callbacks.
    void PlayShowTransition(Callback success, Callback fail);
    void PlayHideTransition(Callback success, Callback fail);
    // Jump to the end look; a transition that runs succeeds.
    void PlayImmediateShowTransition() { JumpTo(EffectState::Forward); }
    void PlayImmediateHideTransition() { JumpTo(EffectState::Reverse); }
    // The effects stay as they look now; a transition that runs succeeds.
    void StopTransition();
    void ResetStatus(); // forgets the direction and the callbacks
    void RecacheEffects();

    // Those on the component's object and below it, but not in objects that carry the obscuring class.
    // Inactive objects count only where there is such an object.
    template <class T>
    static std::vector<engine::Handle<T>> GetComponentsNotObscuredBy(engine::Handle<engine::Component> root,
                                                                     const engine::Class& obscuring) {
        std::vector<engine::Handle<T>> found;
        for (const engine::SceneObject* object : ObjectsNotObscuredBy(root, obscuring)) {
            std::ranges::copy(object->GetAll<T>(), std::back_inserter(found));
        }
        return found;
    }

private:
    static std::vector<const engine::SceneObject*>
    ObjectsNotObscuredBy(engine::Handle<engine::Component> root, const engine::Class& obscuring);

    void Play(EffectState target, Callback success, Callback fail);
    void JumpTo(EffectState target);
    engine::Routine Run();
    void Advance();
    void Complete();
    bool IsOwnerActive() const { return rootBehaviour && rootBehaviour->Object().IsActive(); }

    float Position() const; // 0 is hidden, 1 shown
    void ShowSilently(float newProgress);
    void Arm();
    template <class Action>
    void ForEachEffect(const Action& action);

    engine::Handle<engine::Component> rootBehaviour;
    float progress = 0; // 0..1 of the running transition
    EffectState currentTransitionMode = EffectState::Idle;
    Callback successCallback;
    Callback failCallback;
    std::vector<engine::Handle<Effect>> effects; // of every control mode, since that may change
    std::optional<std::uint32_t> collectedTreeVersion;
    engine::RunningRoutine routine;
};

} // namespace Nembrio::Effects
