#include "engine/navigation/NavigationGround.h"

namespace engine {

DESCRIBE(NavigationGround) {
    c.Name("NavigationGround").Base<Component>().FIELD(mesh);
}

} // namespace engine
