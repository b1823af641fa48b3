#pragma once

#include "framework/missions/objectives/ObjectiveBase.h"
#include "game/flow/levels/LevelData.h"

namespace Lotmark {

// What is remembered of a mission.
struct LotmarkMissionData {
    int starCount = 0;
};

// A mission that the player can take.
class LotmarkMission : public engine::Described {
    DESCRIBED(LotmarkMission)

public:
    using ObjectiveList = std::vector<engine::Ref<Nembrio::Missions::ObjectiveBase>>;

    std::string identifier;
    std::string defaultVehicle;
    LevelData levelData;
    std::string failCase;
    bool localTrafficEnabled = false;
    inline static bool overrideRequirements = false;

    const std::string& Identifier() const { return identifier; }
    const LotmarkMissionData* GetData() const { return &data; }
    bool IsMultiplayer() const { return false; }
    bool Restart() { return true; }
    void AbandonMission() {}
    void AddAttempt() {}

    explicit LotmarkMission(ObjectiveList objectives = {}) : objectives(std::move(objectives)) {}
    const ObjectiveList& Objectives() const { return objectives; }

private:
    ObjectiveList objectives;
    LotmarkMissionData data;
};

} // namespace Lotmark
