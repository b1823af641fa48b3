#pragma once

#include "engine/navigation/NavigationMesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Marks pavements and crossings: the mesh on its object is ground that people walk on.
class NavigationSurface final : public Component {
    DESCRIBED(NavigationSurface)

public:
    // From the surfaces of all loaded scenes; none without any.
    static Ref<NavigationMesh> BakeAll();
};

} // namespace engine
