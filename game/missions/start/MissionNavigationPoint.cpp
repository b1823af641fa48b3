#include "game/missions/start/MissionNavigationPoint.h"

#include "engine/scene/SceneObject.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/missions/start/MissionTrigger.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MissionNavigationPoint) {
    c.Base<NavigationPoint>().FIELD(enableInTutorial);
}

Ref<LotmarkMission> MissionNavigationPoint::Mission() const {
    Handle<MissionTrigger> trigger = Get<MissionTrigger>();
    return trigger ? trigger->AssignedMission() : nullptr;
}

std::string MissionNavigationPoint::TranslatedName() const {
    return Mission() ? Mission()->TranslatedTitle() : "";
}

} // namespace Lotmark
