#pragma once

#include "framework/missions/objectives/ObjectiveOwner.h"

namespace Nembrio::Missions {

// The records of objectives that run side by side.
class ComplexObjectiveData : public ObjectiveData {
    DESCRIBED(ComplexObjectiveData)

public:
    RecordsById<ObjectiveData> subobjectivesData;

    engine::Ref<ObjectiveData> GetSubobjectiveData(std::string_view identifier) const;
    void Reset() override;
};

// Objectives that all track at once. When one fails, the whole fails.
class ComplexObjective : public Objective<ComplexObjectiveData>, public ObjectiveOwner {
    DESCRIBED(ComplexObjective)

public:
    std::vector<engine::Ref<ObjectiveBase>> subobjectives;

    void SetData(engine::Ref<ObjectiveData> record) override;
    void Reset() override;
    bool StartTracking() override;
    bool StopTracking() override;

protected:
    void SubobjectiveStatusChanged(ObjectiveBase&) override { Update(); }
    void SubobjectiveProgressChanged(ObjectiveBase&) override { Update(); }
    void OnSubobjectiveFailed(ObjectiveBase&) override { Fail(); }
    int CompletedCount() const;
};

// Needs all of its objectives.
class ObjectivesGroup : public ComplexObjective {
    DESCRIBED(ObjectivesGroup)

public:
    bool IsCompleted() const override { return CompletedCount() == std::ssize(subobjectives); }
};

// Needs some of its objectives, and at least one.
class SelectiveObjectives : public ComplexObjective {
    DESCRIBED(SelectiveObjectives)

public:
    int requiredSubobjectives = 1;

    bool IsCompleted() const override {
        return subobjectives.empty() || CompletedCount() >= std::max(requiredSubobjectives, 1);
    }
};

} // namespace Nembrio::Missions
