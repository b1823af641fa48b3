#pragma once

#include "game/missions/scoring/ComfortPointsConfig.h"
#include "game/rewind/recorders/ValueChangeTracker.h"
#include "game/ui/messages/MessageBase.h"

#include <optional>

namespace Lotmark {

// One rule of the road. While it is enabled it listens to the game, and adds what it gives and takes to its
// own totals and to those of all rules. Times are seconds of the level's clock.
class BasePoints : public engine::Described {
    DESCRIBED(BasePoints)

public:
    inline static engine::Event<const std::string&> FaultTold; // the key of the rule's name

    void Bind(engine::Ref<ComfortPointsConfig> node); // once, before all else
    void TakeSettings();                              // again after a patch

    bool Enabled() const { return enabled; }
    void Init();                        // as the configuration has it
    void Enable(bool enable);           // either way it begins anew
    void EnableForLesson(bool teaches); // it tells of each fault and takes nothing
    void Pause(bool isEnabled) { enabled = isEnabled && isUsable; } // only the flag
    void Reset();
    void ForgetWhatIsAhead(); // after a rewind the next fault is due as it was then

    // Both answer the points that were added: none while it is off, or too soon after the last time.
    int IncreasePoints(float multiplier = 1);
    int DecreasePoints(float multiplier = 1) { return Penalize(BasePenaltyValue() * multiplier); }

    float BaseRewardValue() const { return settings.baseRewardValue; }
    float BasePenaltyValue() const { return settings.basePenaltyValue; }
    float TimeOfLastReward() const { return rewards.times.GetValue(time->Value()); }
    float TimeOfLastPenalty() const { return penalties.times.GetValue(time->Value()); }
    int RewardCounter() const { return rewards.counter; }
    int PenaltyCounter() const { return penalties.counter; }
    int PositivePoints() const { return rewards.own->Value(); }
    int NegativePoints() const { return penalties.own->Value(); }

    // The totals of all rules.
    void ResetPositivePoints() { rewards.total->SetValue(0); }
    void ResetNegativePoints() { penalties.total->SetValue(0); }

    std::optional<std::string> GetConfigurationByKey(std::string_view key) const;

protected:
    virtual bool ReadParameters() { return true; } // false leaves it off for good
    virtual void OnEnabled() = 0;                  // puts its subscriptions into `listening`
    virtual std::string PraiseTextKey() const { return settings.messageCorrectTextKey; }
    virtual MessageBase::Strings FaultDetails() const { return {}; } // for the places in the text of a fault
    virtual bool CheckVIPPass() const; // whether the pass spares the player, as it does in the town

    int Penalize(float points);
    void Judge(bool isRight) { isRight ? IncreasePoints() : DecreasePoints(); }
    int TotalNegativePoints() const { return penalties.total->Value(); }

    engine::Ref<ComfortPointsConfig> config;
    engine::Ref<Nembrio::SmartProperty<float>> time;
    std::vector<engine::Subscription> listening;

private:
    // The rewards or the penalties.
    struct Account {
        engine::Ref<Nembrio::SmartProperty<int>> own, total;
        ValueChangeTracker<float> times = {}; // at which it grew
        int counter = 0;

        void Clear();
    };

    bool IsDue(const Account& account, float interval) const;
    void Book(Account& account, int points);
    void ShowMessage(const char* kind, int points, const std::string& textKey);

    ComfortPointSetting settings;
    Account rewards, penalties;
    double faultHeardAt = -1000; // game time
    bool isUsable = false;
    bool onlyTells = false;
    bool enabled = false;
};

} // namespace Lotmark
