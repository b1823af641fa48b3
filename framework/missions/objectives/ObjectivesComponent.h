/*
 * Declares the component between a mission and its objectives, and the record it saves. It acts on
 * the mission in two ways: ForbidMissionCompletion holds completion back while an objective is
 * open, and Evaluate completes the mission when none is. Events of the objectives arrive through
 * the ObjectiveOwner overrides, those of the mission through subscriptions. Initialize has to come
 * first, since without a mission FollowMission can only stop the tracking.
 */
#pragma once

#include "framework/missions/IMissionComponent.h"
#include "framework/missions/objectives/ObjectiveOwner.h"

namespace Nembrio::Missions {

// What an ObjectivesComponent saves.
class ObjectivesComponentData : public engine::Described {
    DESCRIBED(ObjectivesComponentData)

public:
    bool lastStatus = false; // only read
    // Counts only together with the component's completesPermanently; turning that off leaves the
    // mark in the record but without effect.
    bool completedPermanently = false;
    RecordsById<ObjectiveData> objectivesData; // of those with `saveProgress`
};

// Completes its mission when all objectives are completed, and fails it when one fails.
class ObjectivesComponent : public IMissionComponent,
                            public IMissionCompletionRestriction,
                            public ObjectiveOwner {
    DESCRIBED(ObjectivesComponent)

public:
    using IMissionComponent::IMissionComponent;

    void Initialize(IMission& mission) override;
    void Deinitialize() override;
    bool IsValid() const final { return AreValid(Title("Objectives component"), objectives); }
    ObjectivesComponentData& GetData() const { return *data; }
    const auto& DataProperty() const { return saved.GetProperty(); }

    // Not const: asking an objective may set the permanent mark in its record.
    bool AreObjectivesCompleted();
    bool ForbidMissionCompletion() final { return !AreObjectivesCompleted(); }
    bool IsCompletedPermanently() const { return completesPermanently && data->completedPermanently; }
    bool CompletesPermanently() const { return completesPermanently; }
    void SetCompletesPermanently(bool on);
    bool IsTracking() const { return isTracking; }

    const std::vector<engine::Ref<ObjectiveBase>>& Objectives() const { return objectives; }
    // Also while the mission runs.
    void AddObjective(engine::Ref<ObjectiveBase> objective);
    void RemoveObjective(engine::Ref<ObjectiveBase> objective);
    template <class T>
    engine::Ref<T> GetFirstObjective() const {
        return FirstOfKind<T>(objectives);
    }
    template <class T>
    std::vector<engine::Ref<T>> GetObjectives() const {
        return AllOfKind<T>(objectives);
    }

    // Raised at each Update of an objective that tracks, even if its progress is the same as
    // before.
    engine::Event<IMission&, ObjectiveBase&> ObjectiveProgressChanged;
    engine::Event<IMission&> ObjectivesReset;

private:
    // Does for objectives already in the list what AddObjective does for a new one, and passes
    // over those that are in order.
    void TakeNewParts() override;
    void LoadData(ObjectiveBase& objective);
    // May be called repeatedly in the same state, as StartTracking and StopTracking do nothing
    // when they are already there.
    void FollowMission();
    void StartTracking();
    void StopTracking();
    void Evaluate();
    void ResetObjectives(IMission& mission);

    void SubobjectiveStatusChanged(ObjectiveBase&) override { Evaluate(); }
    void SubobjectiveProgressChanged(ObjectiveBase& objective) override;
    void OnSubobjectiveFailed(ObjectiveBase&) override;

    std::vector<engine::Ref<ObjectiveBase>> objectives;
    bool completesPermanently = false; // once all are completed, the component stays so

    // Exists from the start, so GetData and IsCompletedPermanently have a record to read before
    // Initialize binds the saved one.
    engine::Ref<ObjectivesComponentData> data = engine::Make<ObjectivesComponentData>();
    SavedRecord<ObjectivesComponentData> saved;
    std::vector<engine::Subscription> following;
    // The state of the component as a whole. It stays true when a single objective has completed
    // permanently and stopped.
    bool isTracking = false;
};

} // namespace Nembrio::Missions
