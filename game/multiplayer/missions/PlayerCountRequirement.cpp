#include "game/multiplayer/missions/PlayerCountRequirement.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerCountRequirement) {
    c.Base<Nembrio::Missions::RequirementBase>();
}

} // namespace Lotmark
