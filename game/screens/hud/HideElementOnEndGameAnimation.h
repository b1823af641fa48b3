#pragma once

#include "engine/scene/Component.h"
#include "framework/core/properties/SmartProperty.h"

namespace Lotmark {

// Takes its element of the HUD away while the camera shows the end of a mission.
class HideElementOnEndGameAnimation final : public engine::Component {
    DESCRIBED(HideElementOnEndGameAnimation)

public:
    bool objectShouldBeReactivated = false;

    void HideObject();
    void ShowObject();

    void OnCreated() override;

private:
    void FollowAnimation(bool isPlaying) { isPlaying ? HideObject() : ShowObject(); }

    engine::Ref<Nembrio::SmartProperty<bool>> isAnimationPlaying;
    bool objectBeenActive = false;
};

} // namespace Lotmark
