#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Label;
class ProgressBar;
} // namespace Nembrio::UI
namespace Lotmark {
struct ShownCount;
}

namespace DailyMissions {

class BaseDailyMission;
class RewardData;

// One row of the window: a mission that runs, or the reward of one that is done.
class DailyMissionPanel final : public engine::Component {
    DESCRIBED(DailyMissionPanel)

public:
    inline static engine::Event<> RewardClaimed; // in any panel; it has been paid

    engine::Handle<Nembrio::UI::Label> title, progress, prize;
    engine::Handle<Nembrio::UI::ProgressBar> progressBar;
    engine::Handle<engine::SceneObject> missionStateButtonClaim, missionStateButtonInProgress,
        missionStateButtonClaimed; // one at a time
    engine::Handle<engine::Image> icon, backPanel, symbol;
    bool doNotChangeSprite = false; // of backPanel

    void Populate(const engine::Ref<BaseDailyMission>& running);
    void Populate(const engine::Ref<RewardData>& record);

    void ApplyReward();
    void OnGoPressed();

private:
    void ShowCount(const std::string& message, const Lotmark::ShownCount& count);
    void ShowPrize(const std::string& currency, int amount);
    void ShowState(engine::Handle<engine::SceneObject> button, const std::string& ground);

    engine::Handle<BaseDailyMission> mission;
    engine::Handle<RewardData> rewardData;
};

} // namespace DailyMissions
