#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// Draws a mesh that follows bones, which are ordinary objects.
class SkinnedMeshRenderer final : public Renderer {
    DESCRIBED(SkinnedMeshRenderer)

public:
    Ref<engine::Mesh> Mesh() const override { return mesh; }
    void SetMesh(Ref<engine::Mesh> newMesh);
    // The mesh in its present pose, in the space of this object: for colliders.
    Ref<engine::Mesh> PosedMesh() const;

    const std::vector<Handle<SceneObject>>& Bones() const { return bones; }
    void SetBones(std::vector<Handle<SceneObject>> list);
    Handle<SceneObject> RootBone() const { return rootBone; }

    Box LocalBounds() const override;

private:
    friend class RenderWorld;
    friend class ModelReader;

    Ref<engine::Mesh> mesh;
    std::vector<Handle<SceneObject>> bones;
    Handle<SceneObject> rootBone;
};

} // namespace engine
