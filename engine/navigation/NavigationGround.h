#pragma once

#include "engine/navigation/NavigationMesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Lets people walk in its scene: on the mesh that the build bakes from the scene's pavements and crossings.
class NavigationGround final : public Component {
    DESCRIBED(NavigationGround)

public:
    void OnEnabled() override;

private:
    void Use(const Answer<Ref<NavigationMesh>>& loaded);
};

} // namespace engine
