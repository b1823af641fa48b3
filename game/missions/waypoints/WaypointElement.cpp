/*
 * Gives the points of a route their look and keeps their triggers in step with it. Init loads the
 * visual and hides it; later changes of visibility go through SetActive, which a fade calls once a
 * frame and which a labelled waypoint extends to its text. An optional element gets no visual here
 * and is not faded.
 */
#include "game/missions/waypoints/WaypointElement.h"

#include "engine/base/Clock.h"
#include "engine/physics/BoxCollider.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/localization/Label.h"
#include "game/ui/windows/TemplateLoader.h"
#include "game/world/triggers/WaypointVisual.h"

namespace GameFinishMonitor::Waypoints {

using namespace engine;

DESCRIBE(VisitMode) {
    c.VALUE(OrderedRequireAll).VALUE(OrderedAllowSkipping).VALUE(AnyOrder);
}
DESCRIBE(SubgroupMode) {
    c.VALUE(PickOne);
}
DESCRIBE(WaypointGroup) {
    c.Base<Component>().FIELD(id).FIELD(showWaypointsAhead).FIELD(visitMode).FIELD(subgroupMode);
}
DESCRIBE(WaypointSubgroup) {
    c.Base<Component>();
}
DESCRIBE(WaypointElement) {
    c.Base<FinishConditionElement>().FIELD(templatePath).FIELD(index).FIELD(group).FIELD(isOptional);
}
DESCRIBE(LabeledWaypoint) {
    c.Base<WaypointElement>().FIELD(messageLocaleKey).FIELD(label);
}

Vector3 WaypointGroup::Center() const {
    return Transform().Position();
}

Vector3 WaypointElement::Center() const {
    return Transform().Position();
}

bool WaypointElement::IsSeen() const {
    // This asks whether the visual is shown at all, not whether the camera has it in the picture.
    return visual && visual->Visibility() > 0;
}

Vector3 WaypointElement::VisualSize() {
    // A trigger that is not a box counts as 1 by 1 by 1. A box of 4, 2, 1 with a scale of 2, 1, 1
    // gives 8, 2, 1.
    Handle<BoxCollider> box = As<BoxCollider>(ElementTrigger());
    return Scale(box ? box->Size() : Vector3::One(), Transform().LocalScale());
}

void WaypointElement::SetupVisual() {
    // A second Init keeps the visual that is already there.
    if (isOptional || visual) return;
    visual = Lotmark::TemplateLoader::LoadObject<Lotmark::WaypointVisual>(templatePath);
    if (!visual) return;
    visual->SetSize(VisualSize());
    visual->SetPosition(Center());
    visual->SetRotation(Transform().Rotation());
    visual->Object().SetParent(&Object());
    SetActive(0);
}

void WaypointElement::SetActive(float visibility) {
    // Without a visual the trigger too is left as it is.
    if (!visual) return;
    visual->SetVisibility(visibility);
    visual->SetShown(visibility != 0);
    SetTriggerEnabled(visibility != 0 || KeepsTriggerWhileHidden());
}

void WaypointElement::OnBecameInactive() {
    if (visual) visual->Deactivate();
}

void WaypointElement::AnimateWaypointVisibility(float target, std::optional<Color> color) {
    // Two fades at once would pull the visibility to different targets. On an inactive object the
    // old one stops and no new one begins.
    fading.Stop();
    if (!isOptional && Object().IsActive()) fading = Start(Fade(target, color));
}

Routine WaypointElement::Fade(float target, std::optional<Color> color) {
    constexpr double seconds = 0.5;
    while (!visual) co_await NextFrame();
    const Color wanted = color.value_or(visual->DefaultColor());
    // Unscaled time lets the fade go on while the game's time is slowed or halted.
    const double start = Clock::UnscaledTime();
    for (double elapsed = 0; elapsed < seconds; elapsed = Clock::UnscaledTime() - start) {
        float share = float(elapsed / seconds);
        // Each step starts from the present value, so the fade runs ahead of a straight line: from
        // 0 to 1, shares of 0.1 and 0.2 give 0.1 and then 0.28.
        SetActive(Lerp(visual->Visibility(), target, share));
        visual->SetColor(Lerp(visual->Color(), wanted, share));
        co_await NextFrame();
    }
    // The loop ends before the share is certain to reach 1, so the exact values are set here.
    SetActive(target);
    visual->SetColor(wanted);
}

void LabeledWaypoint::OnStarted() {
    if (label) label->SetText(messageLocaleKey);
    WaypointElement::OnStarted();
}

void LabeledWaypoint::SetActive(float visibility) {
    WaypointElement::SetActive(visibility);
    // The text follows the visibility even if the visual is none, because that check ends only the
    // base method.
    if (!label) return;
    label->SetColor(label->Color().WithAlpha(visibility));
    label->Object().SetActive(visibility != 0);
}

} // namespace GameFinishMonitor::Waypoints
