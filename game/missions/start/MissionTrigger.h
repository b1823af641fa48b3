#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class LotmarkMission;

// The place in the town at which a mission is offered.
class MissionTrigger : public engine::Component {
    DESCRIBED(MissionTrigger)

public:
    std::string levelName; // the identifier of a configured mission

    engine::Ref<LotmarkMission> AssignedMission() const; // or else that one; may be none
    void SetAssignedMission(engine::Ref<LotmarkMission> mission);

private:
    engine::Ref<LotmarkMission> assingedMission;
};

} // namespace Lotmark
