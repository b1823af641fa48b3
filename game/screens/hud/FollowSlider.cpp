/*
 * Shows a slider while a follow objective runs. The start event sets its limits and the coloured
 * band and subscribes to the distance; the end event drops that subscription and hides it.
 */
#include "game/screens/hud/FollowSlider.h"

#include "engine/scene/SceneObject.h"
#include "game/controls/SteeringModule.h"
#include "game/missions/objectives/FollowObjective.h"

namespace Lotmark {

using namespace engine;

using Missions::Police::FollowObjective;

DESCRIBE(FollowSlider) {
    c.Base<Component>().FIELD(centerArea).FIELD(background).FIELD(greenIcon).FIELD(redIcon);
    c.FIELD(handle).FIELD(slider).FIELD(besidePedals);
}

void FollowSlider::OnCreated() {
    FollowObjective::FollowingStarted.Add(this, &FollowSlider::ShowAndSetSlider);
    FollowObjective::FollowingEnded.Add(this, &FollowSlider::HideSlider);
}

void FollowSlider::ShowAndSetSlider(FollowObjective& objective) {
    minWarningDistance = objective.minWarningDistance;
    maxWarningDistance = objective.maxWarningDistance;
    slider->Object().SetActive(true);
    slider->SetMinValue(objective.minDistance);
    slider->SetMaxValue(objective.maxDistance);
    // Starts in the middle of the band, so the icon is green until the first real distance
    // arrives. The limits above must be set by then.
    UpdateDistance((minWarningDistance + maxWarningDistance) / 2);

    constexpr float rim = 4;
    float height = background->Size().y;
    // Depth is measured down from the top. For distances 0 to 50 on a height of 200, warnings at
    // 10 and 20 lie 40 and 80 deep, which gives offsets of -40 at the top and 120 at the bottom.
    auto depthOf = [&](float distance) {
        return height * (distance - objective.minDistance) / (objective.maxDistance - objective.minDistance);
    };
    centerArea->SetOffsets({rim, height - depthOf(maxWarningDistance)}, {-rim, -depthOf(minWarningDistance)});
    following = objective.distanceChanged.Add({this, &FollowSlider::UpdateDistance});
}

void FollowSlider::HideSlider(FollowObjective&) {
    following.End();
    if (slider) slider->Object().SetActive(false);
}

void FollowSlider::UpdateDistance(float distance) {
    handle->SetSprite(distance > maxWarningDistance || distance < minWarningDistance ? redIcon : greenIcon);
    slider->SetValue(distance);
    // Asked at every change of distance, so the slider also moves when the controls are switched
    // on the way.
    Handle<Steering::SteeringModule> steering = Steering::SteeringModule::Instance();
    slider->Rect().SetAnchoredPosition(
        {steering && steering->UsesScreenControls->Value() ? -besidePedals : 0, 0});
}

} // namespace Lotmark
