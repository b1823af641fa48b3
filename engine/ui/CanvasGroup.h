#pragma once

#include "engine/ui/UiComponent.h"

namespace engine {

// Fades everything below it and lets it be pressed or not. Groups within groups multiply their opacity; one
// "no" is enough for the rest.
class CanvasGroup final : public UiComponent, public AnimationTarget {
    DESCRIBED(CanvasGroup)

public:
    float Opacity() const { return opacity; }
    void SetOpacity(float newOpacity);
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool on) { interactable = on; }
    bool BlocksRaycasts() const { return blocksRaycasts; } // the pointer finds what is below it
    void SetBlocksRaycasts(bool on);

    // What all groups from an object upwards say together.
    static float OpacityAbove(const SceneObject& object);
    static bool IsInteractableAbove(const SceneObject& object);
    static bool BlocksRaycastsAbove(const SceneObject& object);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnAnimationApplied() override;

private:
    float opacity = 1;
    bool interactable = true;
    bool blocksRaycasts = true;
};

} // namespace engine
