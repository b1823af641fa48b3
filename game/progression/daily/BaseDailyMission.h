#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "game/progression/daily/DailyMissionsConfig.h"
#include "game/progression/goals/Goal.h"

namespace DailyMissions {

// One kind of daily mission, with today's progress and reward. Its described name begins its keys in the
// save.
class BaseDailyMission : public Lotmark::Goal {
    DESCRIBED(BaseDailyMission)

public:
    void Init(const DailyMissionsConfig& config); // one that was running counts on

    std::string Name() const;
    const DailyMissionSetting& Settings() const { return settings; } // empty when it has none
    std::string Message() const;                                     // the key of its title
    bool UseTimer() const { return settings.useTimer; }
    bool UseDistance() const { return settings.useDistance; }
    bool UseSpecialLabel() const { return settings.useSpecialLabel; }

    bool Active() const { return inProgress->Value(); }
    int ObjectiveAmount() const { return objectiveQuantity->Value(); }
    float ObjectiveDone() const { return objectiveDone->Value(); }
    const std::string& RewardCurrency() const { return rewardCurrency->Value(); }
    int RewardAmount() const { return rewardAmount->Value(); }

    void StartMission(int objectiveAmountOverride = 0, int rewardAmountOverride = 0); // 0: as it is set
    void AbortMission();
    void ForceFinish(); // only while it is active
    void GoToMission(); // closes the window and leads to where it can be done
    void IncreaseObjectiveDone(float step) override;

protected:
    virtual void OnEnabled() {} // it begins to listen
    virtual bool RequirementsMet() const { return true; }
    virtual int GetAllObjectivesAmount() const { return 0; }
    virtual void OpenPlace() const {}

private:
    template <class T>
    using Saved = engine::Ref<Nembrio::SmartProperty<T>>;

    void Enable(bool state);
    void RememberLook();
    void FinishMission();

    DailyMissionSetting settings;
    Saved<int> objectiveQuantity;
    Saved<float> objectiveDone;
    Saved<bool> inProgress;
    Saved<std::string> rewardCurrency;
    Saved<int> rewardAmount;
};

} // namespace DailyMissions
