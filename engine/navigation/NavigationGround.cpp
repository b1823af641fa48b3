/*
 * Loads the navigation mesh stored under the scene's own path once the component is enabled, and
 * puts it to use when it arrives.
 */
#include "engine/navigation/NavigationGround.h"

#include "engine/scene/Scene.h"

namespace engine {

DESCRIBE(NavigationGround) {
    c.Name("NavigationGround").Base<Component>();
}

void NavigationGround::OnEnabled() {
    resources.LoadLater<NavigationMesh>(Scene().Path()).Then(this, &NavigationGround::Use);
}

void NavigationGround::Use(const Answer<Ref<NavigationMesh>>& loaded) {
    // After a failed load or an empty result, the mesh in use stays.
    if (loaded.Succeeded() && loaded.Value()) loaded.Value()->Use();
}

} // namespace engine
