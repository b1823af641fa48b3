/*
 * Runs a list of objectives one at a time and records which one is current. A completed step
 * arrives in SubobjectiveStatusChanged, which moves on through MoveTo; SetCurrent then writes the
 * number and the record together, and a restart of tracking shifts the listeners from the old step
 * to the new one. A number equal to the length of the list stands for a finished chain.
 */
#include "framework/missions/objectives/ChainedObjectives.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(ChainedObjectiveData) {
    c.Base<ObjectiveData>().FIELD(currentSubobjectiveData).FIELD(currentSubobjective);
}
DESCRIBE(ChainedObjectives) {
    c.Base<ObjectiveBase>().FIELD(subobjectives);
}

void ChainedObjectiveData::Reset() {
    ObjectiveData::Reset();
    currentSubobjective.clear();
    if (currentSubobjectiveData) currentSubobjectiveData->Reset();
}

Ref<ObjectiveBase> ChainedObjectives::CurrentSubobjective() const {
    return currentSubobjectiveNumber < std::ssize(subobjectives) ? subobjectives[currentSubobjectiveNumber]
                                                                 : nullptr;
}

int ChainedObjectives::FindSubobjective(std::string_view subobjectiveIdentifier) const {
    for (int i = 0; i < std::ssize(subobjectives); ++i) {
        if (subobjectives[i]->Identifier() == subobjectiveIdentifier) return i;
    }
    // A saved step that is no longer in the list ends here too, so the chain begins again at its
    // first step.
    return 0;
}

void ChainedObjectives::GoToSubobjective(int number) {
    // The end position is refused here: with three steps 0 to 2 are accepted and 3 is logged.
    // GoToNextSubobjective can reach it.
    if (number >= 0 && number < std::ssize(subobjectives)) return MoveTo(number);
    Log::ErrorFormat("Could not go to subobjective with {0} number in {1}.", number, GetClass().ShortName());
}

void ChainedObjectives::ResetCurrentSubobjective() {
    if (Ref<ObjectiveBase> current = CurrentSubobjective()) current->Reset();
}

void ChainedObjectives::SetData(Ref<ObjectiveData> record) {
    WithRecord::SetData(record);
    int number = FindSubobjective(data->currentSubobjective);
    for (int i = 0; i < std::ssize(subobjectives); ++i)
        subobjectives[i]->SetData(i == number ? data->currentSubobjectiveData : nullptr);
    IsTracking() ? MoveTo(number) : SetCurrent(number);
}

bool ChainedObjectives::IsCompleted() const {
    int last = int(subobjectives.size()) - 1;
    // With three steps the chain is completed at number 3, and also at 2 once the third step is
    // completed but the chain has not moved on yet. An empty list gives last = -1, so the first
    // test holds and back() is not reached.
    return currentSubobjectiveNumber > last ||
           (currentSubobjectiveNumber == last && subobjectives.back()->IsCompleted());
}

float ChainedObjectives::Progress() const {
    // Counts whole steps: number 1 of four gives 0.25, however far the second step is. An empty
    // chain is completed, so there is no division by zero.
    return IsCompleted() ? 1 : float(currentSubobjectiveNumber) / float(subobjectives.size());
}

void ChainedObjectives::Reset() {
    // Stops first, because the resets below raise events that could otherwise move the chain on.
    bool wasTracking = StopTracking();
    for (const Ref<ObjectiveBase>& subobjective : subobjectives) subobjective->Reset();
    SetCurrent(0); // first, or the last run would count as this one's
    WithRecord::Reset();
    if (wasTracking) StartTracking();
}

bool ChainedObjectives::StartTracking() {
    // The step is checked first, or a finished chain would count as tracking with nothing to
    // listen to.
    if (!CurrentSubobjective() || !WithRecord::StartTracking()) return false;
    // Set before Track: the step may fail at once and lead to StopTracking, which needs to know
    // whom to untrack.
    tracked = CurrentSubobjective();
    Track(*tracked);
    return true;
}

bool ChainedObjectives::StopTracking() {
    if (!WithRecord::StopTracking()) return false;
    // Uses the remembered step, since MoveTo has already changed the current one by now.
    if (Ref<ObjectiveBase> step = std::exchange(tracked, nullptr)) Untrack(*step);
    return true;
}

void ChainedObjectives::SubobjectiveStatusChanged(ObjectiveBase& subobjective) {
    if (subobjective.IsCompleted()) GoToNextSubobjective();
    Update();
}

void ChainedObjectives::MoveTo(int number) {
    SetCurrent(number);
    if (!CurrentSubobjective()) Update(); // its owner listens only while it tracks
    StopTracking();
    StartTracking();
}

void ChainedObjectives::SetCurrent(int number) {
    currentSubobjectiveNumber = number;
    Ref<ObjectiveBase> current = CurrentSubobjective();
    data->currentSubobjective = current ? current->Identifier() : "";
    // Points to the step's own record and does not copy it, so its later progress is in the
    // chain's record without another call.
    data->currentSubobjectiveData = current ? Ref<ObjectiveData>(&current->GetData()) : nullptr;
}

} // namespace Nembrio::Missions
