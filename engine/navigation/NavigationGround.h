#pragma once

#include "engine/navigation/NavigationMesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Lets people walk on the navigation mesh of its scene from the moment the scene is there.
class NavigationGround final : public Component {
    DESCRIBED(NavigationGround)

public:
    Ref<NavigationMesh> mesh;

    void OnEnabled() override {
        if (mesh) mesh->Use();
    }
};

} // namespace engine
