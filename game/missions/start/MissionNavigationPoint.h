#pragma once

#include "game/world/map/NavigationPoint.h"

namespace Lotmark {

class LotmarkMission;

// Shows the mission of the MissionTrigger on its object.
class MissionNavigationPoint : public NavigationPoint {
    DESCRIBED(MissionNavigationPoint)

public:
    bool enableInTutorial = false;

    engine::Ref<LotmarkMission> Mission() const; // may be none
    std::string TranslatedName() const override;
};

} // namespace Lotmark
