/*
 * Two components that each move their own object once: one puts it, after a short wait, under the
 * first active child of a target, the other lowers its rectangle on listed device models.
 */
#include "game/spare/ElementPlacement.h"

#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/ui/RectTransform.h"
#include "framework/ui/windows/UIConfigNode.h"
#include "game/ui/windows/UIBackManager.h"

namespace Tutorials {

using namespace engine;

DESCRIBE(MoveToGPSTutorial) {
    c.Base<Component>().FIELD(targetTransform);
}

DESCRIBE(RepositionTutorialElement) {
    c.Base<Component>();
}

void MoveToGPSTutorial::OnEnabled() {
    // An object at the root has no parent, so null is kept for it.
    originalTransform = Object().Parent() ? &Object().Parent()->Transform() : nullptr;
    Start(Move());
}

Routine MoveToGPSTutorial::Move() {
    // The target is tested after the wait, so one that is assigned meanwhile still counts.
    co_await Seconds(0.3);
    if (!targetTransform) co_return;
    std::span<const Ref<SceneObject>> places = targetTransform->Object().Children();
    auto place =
        std::ranges::find_if(places, [](const Ref<SceneObject>& child) { return child->IsActive(); });
    // With no active place the object stays where it was.
    if (place != places.end()) Object().SetParent(*place);
}

void RepositionTutorialElement::OnStarted() {
    Ref<Nembrio::UI::UIConfigNode> config = Lotmark::UIBackManager::Config();
    if (std::ranges::count(config->safeAreaHorizontalBottomOffsetDevices, Device::Get<Machine>().Model()) ==
        0)
        return;
    Handle<RectTransform> rect = Get<RectTransform>();
    // An offset of 30 takes a y of 10 to -20.
    rect->SetAnchoredPosition(rect->AnchoredPosition() - Vector2(0, config->safeAreaHorizontalBottomOffset));
}

} // namespace Tutorials
