/*
 * Poses a mesh by its bones in two ways. For drawing, WriteBones puts the matrices in world space
 * into the data of the present picture. For PosedMesh and LocalBounds, Pose builds them in this
 * object's space and Blend mixes them for each vertex here. Both need a mesh, and both make one
 * matrix for each bind pose, so that the bone numbers in the weights fit.
 */
#include "engine/render/SkinnedMeshRenderer.h"

#include "engine/render/drawing/GpuData.h"

namespace engine {

DESCRIBE(SkinnedMeshRenderer) {
    c.Name("SkinnedMeshRenderer").Base<Renderer>();
    c.FIELD(mesh).FIELD(bones).FIELD(rootBone);
}

void SkinnedMeshRenderer::SetMesh(Ref<engine::Mesh> newMesh) {
    mesh = std::move(newMesh);
    MarkChanged();
}

void SkinnedMeshRenderer::SetBones(std::vector<Handle<SceneObject>> list) {
    bones = std::move(list);
    MarkChanged();
}

std::vector<Matrix4> SkinnedMeshRenderer::Pose() const {
    std::vector<Matrix4> pose;
    // The bones stand in the world; this brings the result back into the space of this object.
    Matrix4 toLocal = Transform().World().Inverse();
    std::span<const Matrix4> bindPoses = mesh->BindPoses();
    for (std::size_t i = 0; i < bindPoses.size(); i++) {
        bool lives = i < bones.size() && bones[i];
        pose.push_back(lives ? toLocal * bones[i]->Transform().World() * bindPoses[i] : Matrix4());
    }
    return pose;
}

std::uint32_t SkinnedMeshRenderer::WriteBones(GpuData& data) const {
    // The first call for a picture writes the bones, and later ones get the same start. Bones
    // moved in between show in the next picture.
    if (picture == data.number) return firstVector;
    picture = data.number;
    firstVector = data.End();
    std::span<const Matrix4> bindPoses = mesh->BindPoses();
    for (std::size_t i = 0; i < bindPoses.size(); i++) {
        bool lives = i < bones.size() && bones[i];
        // A missing bone takes this object's own matrix, so its vertices stay where the unposed
        // mesh has them.
        data.AddPose(lives ? bones[i]->Transform().World() * bindPoses[i] : Transform().World());
    }
    return firstVector;
}

namespace {

Matrix4 Blend(const BoneWeights& weights, const std::vector<Matrix4>& pose) {
    // The sum has to start from zero in all columns. A bone that moves by 4 with weight 0.75 and
    // one at rest with 0.25 give a move of 3.
    Matrix4 sum{{Vector4(), Vector4(), Vector4(), Vector4()}};
    for (int i = 0; i < 4; i++) {
        if (weights.weights[i] == 0 || weights.bones[i] >= pose.size()) continue;
        for (int column = 0; column < 4; column++)
            sum.columns[column] += pose[weights.bones[i]].columns[column] * weights.weights[i];
    }
    return sum;
}

} // namespace

Ref<Mesh> SkinnedMeshRenderer::PosedMesh() const {
    if (!mesh) return nullptr;
    Ref<engine::Mesh> posed = mesh->Copy();
    if (mesh->Weights().empty()) return posed;
    std::vector<Matrix4> pose = Pose();
    std::vector<Vector3> positions, normals;
    for (int i = 0; i < mesh->VertexCount(); i++) {
        Matrix4 bone = Blend(mesh->Weights()[i], pose);
        positions.push_back(bone.Point(mesh->Positions()[i]));
        if (!mesh->Normals().empty()) normals.push_back(bone.Direction(mesh->Normals()[i]).Normalized());
    }
    posed->SetPositions(positions);
    posed->SetNormals(normals);
    // The positions are posed already; with weights left they could be posed a second time.
    posed->SetWeights({});
    posed->RecalculateBounds();
    return posed;
}

const Transform& SkinnedMeshRenderer::Centre() const {
    if (rootBone) return rootBone->Transform();
    return bones.empty() || !bones.front() ? Transform() : bones.front()->Transform();
}

Box SkinnedMeshRenderer::LocalBounds() const {
    if (!mesh || mesh->Weights().empty()) return Renderer::LocalBounds();
    std::vector<Matrix4> pose = Pose();
    std::optional<Box> whole;
    for (int i = 0; i < mesh->VertexCount(); i++) {
        Vector3 point = Blend(mesh->Weights()[i], pose).Point(mesh->Positions()[i]);
        // Starting at the first vertex keeps the origin out of the box unless the mesh reaches it.
        // Each call poses all vertices anew.
        if (!whole) whole = Box{point, {}};
        whole->Encapsulate(point);
    }
    return whole.value_or(Box());
}

} // namespace engine
