/*
 * Describes LotmarkMission to the engine as a direct child of engine::Described.
 */
#include "game/missions/LotmarkMission.h"

namespace Lotmark {

DESCRIBE(LotmarkMission) {
    c.Base<engine::Described>();
}

} // namespace Lotmark
