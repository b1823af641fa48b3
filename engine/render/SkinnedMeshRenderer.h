#pragma once

#include "engine/render/Renderer.h"

namespace engine {

class GpuData;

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

    Box LocalBounds() const override;
    const engine::Transform& Centre() const; // of whatever it may stretch to

    // Adds the present pose of its bones in the world; answers where it begins. Once for each picture.
    std::uint32_t WriteBones(GpuData& bones) const;

private:
    friend class RenderWorld;

    std::vector<Matrix4> Pose() const; // from the bind pose to this object's space, for each bone

    Ref<engine::Mesh> mesh;
    std::vector<Handle<SceneObject>> bones;
    Handle<SceneObject> rootBone;
    std::uint32_t placedVersion = 0;   // of its centre
    mutable std::uint32_t picture = 0; // for which the bones were last written
    mutable std::uint32_t firstVector = 0;
};

} // namespace engine
