#include "game/missions/model/LotmarkMission.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(LotmarkMission) {
    c.Base<Described>().FIELD(identifier).FIELD(defaultVehicle).FIELD(levelData);
}

} // namespace Lotmark
