#pragma once

#include "engine/base/Event.h"
#include "framework/core/services/RunningService.h"

namespace Lotmark {

class LotmarkMission;
class MissionTrigger;

// Holds the mission that the player has picked in the open world.
class SelectedMissionController final : public Nembrio::RunningService<SelectedMissionController> {
    DESCRIBED(SelectedMissionController)

public:
    using MissionRef = engine::Ref<LotmarkMission>;

    inline static engine::Event<const MissionRef&> MissionChangedEvent;  // with none when he has driven away
    inline static engine::Event<const MissionRef&> MissionSelectedEvent; // from a list or the map
    inline static engine::Event<engine::Handle<MissionTrigger>> MissionTriggerEnabled;

    static const MissionRef& Mission() { return Current().mission; }
    static int MissionStarsCount() { return Current().missionStarsCount; } // when it was picked
    static void SetMission(MissionRef picked); // none is announced, but not stored

    static void OnSelect(const MissionRef& selected) { MissionSelectedEvent.Raise(selected); }
    static void OnMissionTriggerEnabled(const engine::Handle<MissionTrigger>& trigger) {
        MissionTriggerEnabled.Raise(trigger);
    }

protected:
    void Initialize() override {}
    void Deinitialize() override {}

private:
    MissionRef mission;
    int missionStarsCount = 0;
};

} // namespace Lotmark
