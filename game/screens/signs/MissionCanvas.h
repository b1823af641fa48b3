#pragma once

#include "engine/base/Color.h"
#include "game/screens/signs/InGameCanvas.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class LotmarkMission;
class UIRewardsPanel;

// The sign above a mission's trigger: its kind, its pay, whether a car is missing, and how long a job stays.
class MissionCanvas : public InGameCanvas {
    DESCRIBED(MissionCanvas)

public:
    engine::Handle<engine::Image> bkg;
    engine::Handle<engine::Image> icon;
    engine::Color multiplayerColor;
    engine::Ref<engine::Sprite> multiplayerIcon; // the background of a joint mission
    engine::Color generatedColor;
    engine::Ref<engine::Sprite> generatedSprite; // and that of a job

    engine::Handle<engine::Image> carBkg;
    engine::Handle<engine::Image> carIcon;
    std::vector<engine::Ref<engine::Sprite>> carIcons; // of both lists the first counts
    std::vector<engine::Color> carColors;

    engine::Handle<UIRewardsPanel> rewardsPanel; // these may be none
    engine::Handle<engine::SceneObject> timerPanel;
    engine::Handle<Nembrio::UI::Label> timer;

    void Initialize(engine::Ref<LotmarkMission> mission); // none changes nothing

    void OnFrame() override;

private:
    void SetBackground();
    void UpdateRewards();
    void SetCarIcon();
    void ShowCarIcon(bool isShown);
    void SetTimer();

    engine::Ref<LotmarkMission> parkingMission;
    engine::Subscription watchingCrates;
    engine::Subscription watchingCar;
    float timerUpdatingTime = 0; // seconds
};

} // namespace Lotmark
