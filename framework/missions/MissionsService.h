#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/missions/MissionsConfig.h"
#include "framework/missions/MissionsModule.h"

namespace Nembrio::Missions {

// Registers and initialises the missions of every node that holds some.
class MissionsService : public CoreService, public MissionsModule {
    DESCRIBED(MissionsService)

public:
    static std::vector<engine::Ref<MissionsBaseConfig>> FindMissionsConfigs();

    const Register& RegisteredMissions() const override { return registeredMissions; }
    using MissionsModule::GetMission;
    engine::Ref<IMission> GetMission(std::string_view identifier) const override;
    void StartTrackingMissions() override;
    void StopTrackingMissions() override;

private:
    void Initialize() override;
    void Deinitialize() override;
    void Add(const engine::Ref<MissionBase>& mission);

    // The configuration forgets a node that nobody holds, and would then read a second set of missions.
    std::vector<engine::Ref<MissionsBaseConfig>> nodes;
    Register registeredMissions;
};

} // namespace Nembrio::Missions
