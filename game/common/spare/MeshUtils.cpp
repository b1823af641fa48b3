/*
 * Extracts submeshes and edits meshes in place. GetSubmesh numbers the used vertices anew and
 * copies them through CopyVertices. Rescale and MovePivot both end in ScaleAndMoveVertices, which
 * also renews the bounds, while RescaleBounds leaves the vertices alone.
 */
#include "game/common/spare/MeshUtils.h"

#include "framework/core/logging/Log.h"

#include <unordered_map>

namespace Lotmark::MeshExtension {

using namespace engine;

void CopyVertices(const Mesh& from, std::span<const std::uint32_t> which, Mesh& to) {
    to.SetPositions(Pick(from.Positions(), which));
    to.SetTextureCoordinates(Pick(from.TextureCoordinates(), which));
    to.SetNormals(Pick(from.Normals(), which));
    to.SetColors(Pick(from.Colors(), which));
}

Ref<Mesh> GetSubmesh(const Mesh& mesh, int submesh) {
    if (submesh < 0 || submesh >= mesh.SubmeshCount()) return nullptr;
    std::unordered_map<std::uint32_t, std::uint32_t> newIndexOf;
    std::vector<std::uint32_t> used, corners;
    for (std::uint32_t corner : mesh.Triangles(submesh)) {
        // Corners 7, 9, 7, 4 give the used vertices 7, 9, 4 and the new corners 0, 1, 0, 2.
        auto [entry, isNew] = newIndexOf.try_emplace(corner, std::uint32_t(used.size()));
        if (isNew) used.push_back(corner);
        corners.push_back(entry->second);
    }
    auto part = Make<Mesh>();
    CopyVertices(mesh, used, *part);
    part->SetTriangles(corners);
    return part;
}

} // namespace Lotmark::MeshExtension

namespace Lotmark::MeshUtils {

using namespace engine;

namespace {

void ScaleAndMoveVertices(Mesh& mesh, const Vector3& scale, const Vector3& way) {
    std::vector<Vector3> moved;
    for (const Vector3& position : mesh.Positions()) moved.push_back(Scale(position, scale) + way);
    mesh.SetPositions(moved);
    mesh.RecalculateBounds();
}

} // namespace

// Scales about the mesh's own origin, not its centre: x from 2 to 6 scaled by 2 runs from 4 to 12.
void Rescale(const Ref<Mesh>& mesh, const Vector3& scale) {
    if (mesh) ScaleAndMoveVertices(*mesh, scale, {});
}

void MovePivot(const Ref<Mesh>& mesh, const Vector3& offset) {
    if (!mesh) return;
    // The stored bounds may have been changed by RescaleBounds, so they are measured anew.
    mesh->RecalculateBounds();
    Box bounds = mesh->Bounds();
    // With x from 2 to 6 and an offset of 0.5 this is 2 - 4 - 2 = -4, so the middle, 4, lands on
    // 0. An offset of 0 gives -2 and puts the lower edge there.
    ScaleAndMoveVertices(*mesh, {1, 1, 1}, bounds.Extents() - bounds.centre - Scale(offset, bounds.size));
}

void SetColor(const Ref<Mesh>& mesh, const Color& color) {
    if (!mesh) return;
    mesh->SetColors(std::vector<Color>(mesh->Positions().size(), color));
    Nembrio::Log::InfoFormat("RGBA({0}, {1}, {2}, {3})", color.r, color.g, color.b, color.a);
}

void RescaleBounds(const Ref<Mesh>& mesh, const Vector3& scale) {
    if (!mesh) return;
    // Starting from the true bounds keeps repeated calls from adding up: a size of 4 scaled by 2
    // is 8 each time.
    mesh->RecalculateBounds();
    Box bounds = mesh->Bounds();
    bounds.size = Scale(bounds.size, scale);
    mesh->SetBounds(bounds);
}

} // namespace Lotmark::MeshUtils
