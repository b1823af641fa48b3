#include "engine/navigation/NavigationObstacle.h"

namespace engine {

DESCRIBE(NavigationObstacle) {
    c.Base<Component>().FIELD(centre).FIELD(size);
}

} // namespace engine
