#pragma once

#include "engine/render/Renderer.h"

namespace engine {

class MeshHolder;

// Draws the mesh of the MeshHolder on its object.
class MeshRenderer final : public Renderer {
    DESCRIBED(MeshRenderer)

public:
    Ref<engine::Mesh> Mesh() const override;

private:
    mutable Handle<MeshHolder> holder;
};

} // namespace engine
