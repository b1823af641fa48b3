#pragma once

#include "game/progression/crates/GenericItem.h"
#include "game/progression/goals/Goal.h"

namespace Nembrio::UI {
class Label;
}
namespace Lotmark {
struct ShownCount;
}

namespace Milestones {

// What is saved of one milestone.
class MilestoneData final : public engine::Described {
    DESCRIBED(MilestoneData)

public:
    float objectiveDone = 0;
    bool active = false;
    bool finished = false;
    bool claimRequestOpened = false;
};

// One goal of the chain. It counts while it is active, and asks to be claimed once it is both finished and
// current.
class BaseMilestone : public Lotmark::Goal {
    DESCRIBED(BaseMilestone)

public:
    float objectiveAmount = 0;
    bool activeAtStart = false;                             // counts before its turn has come
    bool useDistance = false;                               // the amount is in kilometres
    bool suppressClaimRequest = false;                      // never opens the window by itself
    std::vector<engine::Ref<Lotmark::GenericItem>> rewards; // three at most
    bool receiveMedal = false;
    std::string message; // the key of the description; {0} is the ProgressText, {1} the unit of a distance
    std::string objectiveParameter;

    void Init(int id);   // its place in the chain, under which it is saved
    void Deinitialize(); // it stops listening; the save stays as it is
    void Verify() const; // logs what is wrong with its settings

    float ObjectiveDone() const { return data->objectiveDone; }
    bool Finished() const { return data->finished || data->objectiveDone >= objectiveAmount; }
    bool Active() const { return data->active; }
    void SetActive(bool isActive); // a finished one stays off
    bool RequestClaim() const { return data->claimRequestOpened; }
    void SetRequestClaim(bool isOpen);
    void PutOff(); // its window opens no more by itself; the badge stays

    void IncreaseObjectiveDone(float step) override { SetObjectiveDone(ObjectiveDone() + step); }
    void SetObjectiveDone(float amount);
    void ForceFinishMission(); // and shows the window

    virtual std::string ProgressText() const;
    Lotmark::ShownCount ShownProgress() const; // never beyond the goal
    void ShowDescriptionIn(Nembrio::UI::Label& label) const;

protected:
    virtual void OnActivated() {} // it begins to listen
    virtual void OnDeactivated() {}
    virtual void OnClaimRequestOpened() {}

    void RaiseObjectiveDoneTo(float amount);
    void CountHistory(float allEverDone); // only if it is active at the start
    static void RequestShowWindow();
    template <class... A>
    void ShowWindowOn(engine::Event<A...>& event) { // until it is claimed or put off
        occasions.push_back(event.Add([](A...) { RequestShowWindow(); }));
    }

private:
    void SetCounting(bool counts);
    void FinishMission();
    void Tell(std::string_view what) const;

    engine::Ref<MilestoneData> data = engine::Make<MilestoneData>();
    int ID = 0;
    bool isCounting = false;
    std::vector<engine::Subscription> occasions;
};

} // namespace Milestones
