/*
 * Declares the gate between a mission and its requirements, together with the record that it
 * saves. The mission asks through ForbidMissionStart, which evaluates the requirements at that
 * moment and does not rely on the stored status. Tracking serves the events: it lets listeners
 * hear of a change without asking.
 */
#pragma once

#include "framework/missions/IMissionComponent.h"
#include "framework/missions/requirements/RequirementBase.h"

namespace Nembrio::Missions {

// What a RequirementsComponent saves.
class RequirementsComponentData : public engine::Described {
    DESCRIBED(RequirementsComponentData)

public:
    bool lastStatus = false; // as it was last told
    // Has effect only while the component's meetsPermanently is on.
    bool metPermanently = false;
    RecordsById<RequirementData> requirementsData;
};

// Lets its mission start only while all requirements are met, and lets them take their price when it does.
class RequirementsComponent : public IMissionComponent, public IMissionStartRestriction {
    DESCRIBED(RequirementsComponent)

public:
    using IMissionComponent::IMissionComponent;

    void Initialize(IMission& mission) override;
    void Deinitialize() override;
    bool IsValid() const final { return AreValid(Title("Requirements component"), requirements); }
    RequirementsComponentData& GetData() const { return *data; }
    const auto& DataProperty() const { return saved.GetProperty(); }

    // Not const, because asking a requirement may set the permanent mark in its record.
    bool AreRequirementsMet();
    bool ForbidMissionStart() final { return !AreRequirementsMet(); }
    bool IsMetPermanently() const { return meetsPermanently && data->metPermanently; }
    bool MeetsPermanently() const { return meetsPermanently; }
    void SetMeetsPermanently(bool on);

    const std::vector<engine::Ref<RequirementBase>>& Requirements() const { return requirements; }
    // Works before and after Initialize; a late requirement is bound at once, and tracked too if
    // the component is tracking.
    void AddRequirement(engine::Ref<RequirementBase> requirement);
    template <class T>
    engine::Ref<T> GetFirstRequirement() const {
        return FirstOfKind<T>(requirements);
    }
    template <class T>
    std::vector<engine::Ref<T>> GetRequirements() const {
        return AllOfKind<T>(requirements);
    }

    engine::Event<IMission&> StatusChanged;
    // Raised at each Update of a tracked requirement, even when its status stays the same.
    engine::Event<IMission&, RequirementBase&> RequirementProgressChanged;
    engine::Event<IMission&> RequirementsReset;

protected:
    void Reset();

private:
    void TakeNewParts() override;
    void Bind(RequirementBase& requirement);
    void StartTracking();
    void StopTracking();
    void Track(RequirementBase& requirement);
    // Null stands for an evaluation that no single requirement caused.
    void OnRequirementStatusChanged(RequirementBase* changed);
    void ConsumeResources(IMission&);

    std::vector<engine::Ref<RequirementBase>> requirements;
    bool meetsPermanently = false; // once all are met, the component stays so

    // Exists from construction, so GetData has a record to return before Initialize puts the
    // stored or a new one in its place.
    engine::Ref<RequirementsComponentData> data = engine::Make<RequirementsComponentData>();
    SavedRecord<RequirementsComponentData> saved;
    std::vector<engine::Subscription> following; // the mission
    std::vector<engine::Subscription> watching;  // the requirements
    bool isTracking = false;
};

} // namespace Nembrio::Missions
