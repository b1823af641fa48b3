#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

DESCRIBE(LotmarkMission) {
    c.Base<engine::Described>();
}

} // namespace Lotmark
