#pragma once

#include "framework/missions/objectives/ObjectiveBase.h"

namespace Lotmark {

// A mission that the player can take.
class LotmarkMission : public engine::Described {
    DESCRIBED(LotmarkMission)

public:
    using ObjectiveList = std::vector<engine::Ref<Nembrio::Missions::ObjectiveBase>>;

    std::string identifier;

    explicit LotmarkMission(ObjectiveList objectives = {}) : objectives(std::move(objectives)) {}
    const ObjectiveList& Objectives() const { return objectives; }

private:
    ObjectiveList objectives;
};

} // namespace Lotmark
