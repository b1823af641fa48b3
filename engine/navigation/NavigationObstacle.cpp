/*
 * Lists the obstacle with the crowd while it is enabled; the crowd keeps its bare address, so
 * OnDisabled must run before the object goes.
 */
#include "engine/navigation/NavigationObstacle.h"

#include "engine/navigation/NavigationCrowd.h"

namespace engine {

DESCRIBE(NavigationObstacle) {
    c.Name("NavigationObstacle").Base<Component>().FIELD(centre).FIELD(size);
}

void NavigationObstacle::OnEnabled() {
    NavigationCrowd::Get().Add(*this);
}

void NavigationObstacle::OnDisabled() {
    NavigationCrowd::Get().Remove(*this);
}

} // namespace engine
