#pragma once

#include "engine/render/Mesh.h"
#include "engine/ui/Graphic.h"

namespace Lotmark {

// Keeps a copy of the mesh that the graphic on its object was last given, to be looked at.
class MeshDebuggerProxyUI final : public engine::MeshEffect {
    DESCRIBED(MeshDebuggerProxyUI)

public:
    engine::Ref<engine::Mesh> mesh = engine::Make<engine::Mesh>();
    engine::Event<> callback; // the mesh is new

    void ChangeMesh(engine::UiMesh& built) override;
};

// Keeps the bounds of its object's renderer in a field, to be looked at.
class MeshSizeDisplay final : public engine::Component {
    DESCRIBED(MeshSizeDisplay)

public:
    engine::Box rendererBounds; // in the world

    void OnStarted() override { OnFrame(); }
    void OnFrame() override;
};

// Writes the number of a texture into the red of each vertex of its object's shared mesh.
class ColorizeMeshWithArrayIndex final : public engine::Component {
    DESCRIBED(ColorizeMeshWithArrayIndex)

public:
    std::uint8_t textureIndex = 0;

    void ColorizeMesh();
    void ClearPropertyBlock();
};

} // namespace Lotmark
