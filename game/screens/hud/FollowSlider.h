#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "framework/ui/controls/Slider.h"

namespace Lotmark {

namespace Missions::Police {
class FollowObjective;
}

// Shows how far the player is behind the car that he follows, and the band in which he should stay.
class FollowSlider final : public engine::Component {
    DESCRIBED(FollowSlider)

public:
    engine::Handle<engine::RectTransform> centerArea; // stretched over the background
    engine::Handle<engine::RectTransform> background;
    engine::Ref<engine::Sprite> greenIcon;
    engine::Ref<engine::Sprite> redIcon;
    engine::Handle<engine::Image> handle;
    engine::Handle<Nembrio::UI::Slider> slider; // from top to bottom, on an object below this one
    float besidePedals = 0; // how far it moves to the left while the controls are on the screen

    void ShowAndSetSlider(Missions::Police::FollowObjective& objective);
    void HideSlider(Missions::Police::FollowObjective& objective);
    void UpdateDistance(float distance);

    void OnCreated() override;

private:
    float minWarningDistance = 10; // metres
    float maxWarningDistance = 20;
    engine::Subscription following;
};

} // namespace Lotmark
