/*
 * Declares an objective made of ordered steps, and the record by which it finds its step again
 * after loading. The chain is an objective to its own owner and an owner to its steps: their
 * events come in through the ObjectiveOwner overrides and go out as its own Update or Fail.
 */
#pragma once

#include "framework/missions/objectives/ObjectiveOwner.h"

namespace Nembrio::Missions {

// The step at which a chain stands.
class ChainedObjectiveData : public ObjectiveData {
    DESCRIBED(ChainedObjectiveData)

public:
    engine::Ref<ObjectiveData> currentSubobjectiveData;
    // An identifier and not a number, so the saved step is still found when the list has been
    // reordered.
    std::string currentSubobjective;

    void Reset() override;
};

// Objectives one after the other. Only the current one tracks.
class ChainedObjectives : public Objective<ChainedObjectiveData>, public ObjectiveOwner {
    DESCRIBED(ChainedObjectives)

public:
    std::vector<engine::Ref<ObjectiveBase>> subobjectives;

    int CurrentSubobjectiveNumber() const { return currentSubobjectiveNumber; }
    engine::Ref<ObjectiveBase> CurrentSubobjective() const;              // none after the last
    int FindSubobjective(std::string_view subobjectiveIdentifier) const; // 0 for an unknown one
    void GoToNextSubobjective() { MoveTo(currentSubobjectiveNumber + 1); }
    void GoToSubobjective(int number);
    void ResetCurrentSubobjective();

    void SetData(engine::Ref<ObjectiveData> record) override;
    bool IsCompleted() const override;
    float Progress() const override;
    void Reset() override;
    bool StartTracking() override;
    bool StopTracking() override;

protected:
    void SubobjectiveStatusChanged(ObjectiveBase& subobjective) override;
    // Listeners of the chain hear of progress within a step, although Progress itself moves on
    // only from step to step.
    void SubobjectiveProgressChanged(ObjectiveBase&) override { Update(); }
    void OnSubobjectiveFailed(ObjectiveBase&) override { Fail(); }

private:
    void MoveTo(int number);
    void SetCurrent(int number);

    int currentSubobjectiveNumber = 0;
    // The step that StartTracking listens to, none while the chain is not tracking. Within MoveTo
    // it is briefly the old step while the number is already the new one.
    engine::Ref<ObjectiveBase> tracked;
};

} // namespace Nembrio::Missions
