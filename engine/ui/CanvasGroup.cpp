/*
 * Combines the groups from an object up to the top of the scene into one answer, and tells the
 * canvas when a group changes. The static questions share one walk that starts at the object
 * itself and passes over disabled groups; setters mark the canvas for a new arrangement.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/ui/CanvasUpdate.h"

namespace engine {
namespace {

// Whether the visitor agrees with all groups from an object upwards.
template <class Visitor>
bool All(const SceneObject& object, const Visitor& visitor) {
    for (Handle<SceneObject> above = const_cast<SceneObject*>(&object); above; above = above->Parent()) {
        Handle<CanvasGroup> group = above->Get<CanvasGroup>();
        if (group && group->IsEnabled() && !visitor(*group)) return false;
    }
    return true;
}

} // namespace

DESCRIBE(CanvasGroup) {
    c.Name("CanvasGroup").Base<UiComponent>();
    c.FIELD(opacity).FIELD(interactable).FIELD(blocksRaycasts);
}

void CanvasGroup::SetOpacity(float newOpacity) {
    if (opacity == newOpacity) return;
    opacity = newOpacity;
    CanvasUpdate::MarkMoved(Rect());
}
void CanvasGroup::SetBlocksRaycasts(bool on) {
    if (blocksRaycasts == on) return;
    blocksRaycasts = on;
    CanvasUpdate::MarkMoved(Rect());
}

float CanvasGroup::OpacityAbove(const SceneObject& object) {
    float product = 1;
    // The visitor agrees each time, so the walk reaches the top: two groups of 0.5 give 0.25.
    All(object, [&](const CanvasGroup& group) {
        product *= group.opacity;
        return true;
    });
    return product;
}
bool CanvasGroup::IsInteractableAbove(const SceneObject& object) {
    return All(object, [](const CanvasGroup& group) { return group.interactable; });
}
bool CanvasGroup::BlocksRaycastsAbove(const SceneObject& object) {
    return All(object, [](const CanvasGroup& group) { return group.blocksRaycasts; });
}

void CanvasGroup::OnEnabled() {
    // Nodes take their group when they are collected, so a newly added one is found only by
    // collecting again.
    CanvasUpdate::MarkStructure(Object());
}
void CanvasGroup::OnDisabled() {
    CanvasUpdate::MarkStructure(Object());
}
void CanvasGroup::OnAnimationApplied() {
    CanvasUpdate::MarkMoved(Rect());
}

} // namespace engine
