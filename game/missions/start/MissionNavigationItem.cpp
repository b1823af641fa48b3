#include "game/missions/start/MissionNavigationItem.h"

namespace Lotmark {

DESCRIBE(MissionNavigationItem) {
    c.Base<GPSTargetNavigation>();
}

} // namespace Lotmark
