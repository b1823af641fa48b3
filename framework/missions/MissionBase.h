#pragma once

#include "framework/missions/IMissionComponent.h"
#include "framework/missions/MissionPresentation.h"
#include "framework/missions/RepeatableMission.h"

namespace Nembrio::Missions {

// A mission: a saved status, a presentation, and components that ask, judge and pay. Derive from Mission<T>.
class MissionBase : public RepeatableMission, public IExternalUpdateNotifier {
    DESCRIBED(MissionBase)

public:
    using Record = MissionData;
    static constexpr const char* RecordKind = "mission";
    using RepeatableMission::RepeatableMission;

    void Initialize() override;
    void Deinitialize() override;
    bool IsValid() const override;
    std::string GetPropertyKey() const final { return "Mission" + Identifier(); }
    MissionData& GetData() const override = 0;
    virtual void SetData(engine::Ref<MissionData> record) = 0;
    const auto& DataProperty() const { return saved.GetProperty(); }

    bool CanBeStarted() override;
    bool CanBeCompleted() override;

    // Also while the mission is initialised.
    virtual void AddComponent(engine::Ref<IMissionComponent> component);
    virtual void RemoveComponent(engine::Ref<IMissionComponent> component);
    template <class T>
    engine::Ref<T> GetFirstComponent() const {
        return FirstOfKind<T>(components);
    }
    template <class T>
    std::vector<engine::Ref<T>> GetComponents() const {
        return AllOfKind<T>(components);
    }

    const engine::Ref<MissionPresentation>& Presentation() const { return presentation; }
    template <class T>
    engine::Ref<T> GetPresentation() const {
        return engine::As<T>(presentation);
    }

    void OnUpdatedExternally() override;

protected:
    const char* Noun() const final { return "Mission"; }
    void Announce(const engine::Event<IMission&>& event, const std::function<void()>& log) final;

    engine::Ref<MissionPresentation> presentation = engine::Make<MissionPresentation>();
    std::vector<engine::Ref<IMissionComponent>> components; // they hear of the mission in this order

private:
    SavedRecord<MissionData> saved;
};

template <class T>
using Mission = WithRecord<MissionBase, T>;

// A mission with the components that its configuration lists.
class BasicMission : public Mission<MissionData> {
    DESCRIBED(BasicMission)

public:
    using WithRecord::WithRecord;
};

// A mission with one component of each kind, unless its configuration lists others.
class AdvancedMission : public Mission<MissionData> {
    DESCRIBED(AdvancedMission)

public:
    explicit AdvancedMission(std::string identifier = "", bool allowRepeating = false,
                             bool allowRetrying = true);
};

} // namespace Nembrio::Missions
