#pragma once

#include "engine/base/Ref.h"

namespace engine {
class Mesh;
}

namespace Lotmark::MeshHelper {

// Merges the vertices of a mesh that have exactly the same position, normal and first texture coordinates.
// The first of them keeps all else, also its colour: so keep it off models whose colours say what a surface
// is.
class MeshWelder {
public:
    explicit MeshWelder(engine::Ref<engine::Mesh> mesh) : mesh(std::move(mesh)) {}

    void Weld();

private:
    engine::Ref<engine::Mesh> mesh;
};

} // namespace Lotmark::MeshHelper
