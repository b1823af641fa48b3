#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

namespace Nembrio::Missions {
class RequirementBase;
}

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class LotmarkMission;

// Gives a marker on the map the colour and icon of its mission, says what stands in its way, and counts its
// time down, or those who wait in a joint one. Any of its parts may be missing.
class MapMission final : public engine::Component {
    DESCRIBED(MapMission)

public:
    engine::Handle<engine::Image> background;
    engine::Handle<engine::Image> typeIcon;
    bool showCups = false;                              // in place of the icon, once it was won
    std::vector<engine::Ref<engine::Sprite>> cups;      // by the best medal
    engine::Handle<engine::SceneObject> carRequirement; // the player has no car for it
    engine::Handle<engine::SceneObject> forVideo;       // he has no attempt left
    engine::Handle<engine::SceneObject> timerPanel;
    engine::Handle<Nembrio::UI::Label> timerLabel;

    void SetMission(engine::Ref<LotmarkMission> mission);

    void OnEnabled() override { timerUpdatingTime = 1; }
    void OnFrame() override;

private:
    engine::Subscription ShowWhileUnmet(const engine::Handle<engine::SceneObject>& badge,
                                        const engine::Ref<Nembrio::Missions::RequirementBase>& requirement);
    void ShowIcon();
    void ShowTime();

    engine::Ref<LotmarkMission> parkingMission;
    engine::Subscription watchingCar, watchingAttempts;
    float timerUpdatingTime = 1; // seconds since the time was shown
};

} // namespace Lotmark
