#pragma once

#include "engine/base/DateTime.h"
#include "engine/scene/Component.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Garage {

// Counts down to the garage's next income, and pays it at a press: "Garage/IdlePanel".
class IdlePanel final : public engine::Component {
    DESCRIBED(IdlePanel)

public:
    engine::Handle<Nembrio::UI::Label> idleValueLabel, readyToCollectLabel; // while it can be collected
    engine::Handle<Nembrio::UI::Label> timeLeftLabel, nextIncomeLabel;      // until then
    engine::Handle<Nembrio::UI::Label> bonusNotAvailableLabel;              // when there is no income
    engine::Handle<engine::SceneObject> idleInfoPanel;
    int refreshClockRate = 1; // seconds

    void Collect(); // too early, a popup says so
    void ToggleInfoPanel();
    void SetCollectButton(bool isReady) { interactable = isReady; }
    void UpdateAll();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Routine FollowClock(bool isReady);
    void ShowTimeLeft();

    bool interactable = false;
    double paidAt = -1; // real time
    engine::RunningRoutine followingClock;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Lotmark::Garage
