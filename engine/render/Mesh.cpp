/*
 * Holds the vertices and triangles of a mesh, and changes, measures and joins them. Positions come
 * first: the other lists of a vertex must be empty or as long as the positions, and triangles may
 * only point at positions that exist. The setters keep these rules, and the remaining code relies
 * on them when it reads by index. Changes are noted in RenderChanges under the mesh's id.
 */
#include "engine/render/Mesh.h"

#include "engine/base/Log.h"
#include "engine/render/SurfaceKind.h"
#include "engine/render/drawing/GpuMeshes.h"
#include "engine/render/drawing/RenderChanges.h"

namespace engine {
namespace {

// Makes the list as long as `end` by the entries of a part, or by what a mesh without that list shows.
template <class T, class Change>
void Append(std::vector<T>& list, const std::vector<T>& from, std::size_t end,
            const std::type_identity_t<T>& missing, const Change& change) {
    std::size_t first = list.size();
    list.insert(list.end(), from.begin(), from.end());
    // With 4 entries in the list and a part of 3 positions without normals, `end` is 7 and entries
    // 4 to 6 get `missing`. They pass through `change` like the others.
    list.resize(end, missing);
    for (std::size_t i = first; i < end; i++) change(list[i]);
}
template <class T>
void Append(std::vector<T>& list, const std::vector<T>& from, std::size_t end,
            const std::type_identity_t<T>& missing) {
    Append(list, from, end, missing, [](const T&) {});
}

void AppendTriangles(std::vector<std::uint32_t>& list, const std::vector<std::uint32_t>& corners,
                     std::uint32_t firstVertex, bool isMirrored) {
    for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
        list.push_back(firstVertex + corners[i]);
        // Mirroring turns a triangle's front to the back, so two corners change places: with first
        // vertex 10, corners 0, 1, 2 become 10, 12, 11.
        list.push_back(firstVertex + corners[i + (isMirrored ? 2 : 1)]);
        list.push_back(firstVertex + corners[i + (isMirrored ? 1 : 2)]);
    }
}

} // namespace

DESCRIBE(Mesh) {
    c.Name("Mesh").Base<Resource>();
}

Mesh::Mesh() : id(RenderChanges::NextId()) {}

Mesh::~Mesh() {
    GpuMeshes::Free(*this);
}

void Mesh::Destroy() {
    RenderChanges::Note(id);
    EndLife();
}

void Mesh::Changed(bool boundsToo) {
    // The version is raised before the id is noted, so whoever looks after the note finds the new
    // number.
    version++;
    if (boundsToo) RecalculateBounds();
    RenderChanges::Note(id);
}

Ref<Mesh> Mesh::Copy() const {
    auto copy = Make<Mesh>();
    copy->name = name + " (copy)";
    copy->positions = positions;
    copy->normals = normals;
    copy->tangents = tangents;
    copy->colors = colors;
    copy->coordinates = coordinates;
    copy->weights = weights;
    copy->bindPoses = bindPoses;
    copy->submeshes = submeshes;
    // Copied and not measured again, since SetBounds may have set them by hand.
    copy->bounds = bounds;
    return copy;
}

template <class T>
bool Mesh::Assign(std::vector<T>& list, std::span<const T> from, const char* what) {
    // An empty list is allowed and takes the attribute away. A list of the wrong length leaves the
    // mesh as it was.
    if (!from.empty() && from.size() != positions.size()) {
        LogError("mesh " + name + " has " + std::to_string(positions.size()) + " positions and was given " +
                 std::to_string(from.size()) + " " + what);
        return false;
    }
    list.assign(from.begin(), from.end());
    Changed();
    return true;
}

void Mesh::SetPositions(std::span<const Vector3> list) {
    // Both comparisons need the old count, so they come before the assignment.
    bool isOtherCount = list.size() != positions.size();
    bool isFewer = list.size() < positions.size();
    positions.assign(list.begin(), list.end());
    // With an equal count the other lists still match vertex by vertex and stay, so moving
    // vertices does not cost a mesh its colours or weights.
    if (isOtherCount) {
        normals.clear();
        tangents.clear();
        colors.clear();
        weights.clear();
        for (auto& channel : coordinates) channel.clear();
    }
    if (isFewer) {
        // Fewer positions may leave corners pointing past the end. Such a submesh is emptied as a
        // whole; the others stay.
        for (auto& corners : submeshes) {
            bool fits = std::all_of(corners.begin(), corners.end(),
                                    [&](std::uint32_t corner) { return corner < positions.size(); });
            if (!fits) corners.clear();
        }
    }
    Changed();
}

bool Mesh::SetNormals(std::span<const Vector3> list) {
    return Assign(normals, list, "normals");
}
bool Mesh::SetTangents(std::span<const Vector4> list) {
    return Assign(tangents, list, "tangents");
}
bool Mesh::SetColors(std::span<const Color32> list) {
    return Assign(colors, list, "colours");
}
bool Mesh::SetColors(std::span<const Color> list) {
    std::vector<Color32> small(list.size());
    std::transform(list.begin(), list.end(), small.begin(), [](const Color& color) { return color.To32(); });
    return SetColors(std::span<const Color32>(small));
}
bool Mesh::SetTextureCoordinates(std::span<const Vector2> list, int channel) {
    // The channel is checked before it is used as an index into the array.
    if (channel < 0 || channel >= channels) {
        LogError("a mesh has no texture coordinates of number " + std::to_string(channel));
        return false;
    }
    return Assign(coordinates[channel], list, "texture coordinates");
}
bool Mesh::SetWeights(std::span<const BoneWeights> list) {
    return Assign(weights, list, "bone weights");
}
void Mesh::SetBindPoses(std::vector<Matrix4> poses) {
    bindPoses = std::move(poses);
    Changed();
}

void Mesh::SetSubmeshCount(int count) {
    // At least one submesh stays. A smaller count drops the last ones with their triangles, and
    // new ones start empty.
    submeshes.resize(std::max(count, 1));
    Changed();
}

bool Mesh::SetTriangles(std::span<const std::uint32_t> corners, int submesh) {
    // Everything is checked before anything is written, so a refused call changes nothing. The
    // submesh must exist already, see SetSubmeshCount.
    bool fits = submesh >= 0 && submesh < SubmeshCount() && corners.size() % 3 == 0 &&
                std::all_of(corners.begin(), corners.end(),
                            [&](std::uint32_t corner) { return corner < positions.size(); });
    if (!fits) {
        LogError("mesh " + name + " was given triangles that do not fit its " +
                 std::to_string(positions.size()) + " positions or " + std::to_string(SubmeshCount()) +
                 " submeshes");
        return false;
    }
    submeshes[submesh].assign(corners.begin(), corners.end());
    Changed(true);
    return true;
}

void Mesh::Clear() {
    // This empties the lists of the vertices too, but not the bind poses or the number of
    // submeshes, which follow here.
    SetPositions({});
    bindPoses.clear();
    submeshes.resize(1);
    submeshes[0].clear();
    Changed(true);
}

void Mesh::RecalculateNormals() {
    normals.assign(positions.size(), {});
    for (const auto& corners : submeshes) {
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
            std::uint32_t a = corners[i], b = corners[i + 1], c = corners[i + 2];
            // The length of the cross product is twice the triangle's area, so large triangles
            // count for more in the sum at a shared vertex. It is normalised only after all
            // submeshes are added up.
            Vector3 normal = Cross(positions[b] - positions[a], positions[c] - positions[a]);
            normals[a] += normal;
            normals[b] += normal;
            normals[c] += normal;
        }
    }
    for (Vector3& normal : normals) normal = normal.Normalized();
    Changed();
}

void Mesh::RecalculateBounds() {
    bounds = {};
    if (positions.empty()) return;
    Vector3 min = positions[0];
    Vector3 max = min;
    // Only what triangles show: a mesh with room to spare keeps old or zero positions behind.
    bool isAnyUsed = false;
    for (const auto& corners : submeshes) {
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
            // A triangle with three equal corners shows nothing, and its position must not widen
            // the box.
            if (corners[i] == corners[i + 1] && corners[i] == corners[i + 2]) continue;
            for (int corner = 0; corner < 3; corner++) {
                const Vector3& position = positions[corners[i + corner]];
                // The first corner in use replaces the start value, as position 0 may belong to no
                // triangle.
                if (!isAnyUsed) min = max = position;
                isAnyUsed = true;
                min = Min(min, position);
                max = Max(max, position);
            }
        }
    }
    // Without a visible triangle the box goes around all positions.
    if (!isAnyUsed) {
        for (const Vector3& position : positions) {
            min = Min(min, position);
            max = Max(max, position);
        }
    }
    bounds = Box::FromMinMax(min, max);
    RenderChanges::Note(id);
}

void Mesh::SetBounds(const Box& newBounds) {
    // Holds until the bounds are next recalculated, which SetTriangles and Clear do.
    bounds = newBounds;
    RenderChanges::Note(id);
}

// Joins the parts into a new mesh, each moved by its matrix. Parts without a mesh are skipped, and
// bone weights and bind poses are not taken over.
Ref<Mesh> Mesh::Combine(std::span<const Part> parts, bool oneSubmesh) {
    auto whole = Make<Mesh>();
    whole->submeshes.clear();
    // An attribute that at least one part has must be filled in for all, or its list would be
    // shorter than the positions.
    auto hasAny = [&](auto listOf) {
        return std::ranges::any_of(
            parts, [&](const Part& part) { return part.mesh && !listOf(*part.mesh).empty(); });
    };
    bool hasNormals = hasAny([](const Mesh& mesh) { return mesh.Normals(); });
    bool hasTangents = hasAny([](const Mesh& mesh) { return mesh.Tangents(); });
    bool hasColors = hasAny([](const Mesh& mesh) { return mesh.Colors(); });
    std::array<bool, channels> hasCoordinates;
    for (int i = 0; i < channels; i++)
        hasCoordinates[i] = hasAny([i](const Mesh& mesh) { return mesh.TextureCoordinates(i); });

    for (const Part& part : parts) {
        if (!part.mesh) continue;
        const Mesh& mesh = *part.mesh;
        const Matrix4& matrix = part.matrix;
        // Corners count from the start of their own part, so they are shifted by the number of
        // vertices already joined.
        auto first = std::uint32_t(whole->positions.size());
        std::size_t end = first + mesh.positions.size();
        // The triple product of the axes is negative for a mirroring matrix: a scale of (-1, 1, 1)
        // gives -1.
        bool isMirrored =
            Dot(Cross(matrix.columns[0].XYZ(), matrix.columns[1].XYZ()), matrix.columns[2].XYZ()) < 0;
        // Normals turn with the inverse transposed; its sign and length do not matter after normalising.
        Matrix4 turn = matrix.Inverse().Transposed();

        Append(whole->positions, mesh.positions, end, {}, [&](Vector3& p) { p = matrix.Point(p); });
        if (hasNormals)
            Append(whole->normals, mesh.normals, end, Vector3::Up(),
                   [&](Vector3& normal) { normal = turn.Direction(normal).Normalized(); });
        if (hasTangents)
            Append(whole->tangents, mesh.tangents, end, {1, 0, 0, 1}, [&](Vector4& tangent) {
                // Tangents lie in the surface and so turn with the matrix itself, unlike normals.
                // Their w holds the side of the third axis, which mirroring swaps.
                Vector3 way = matrix.Direction(tangent.XYZ()).Normalized();
                tangent = {way.x, way.y, way.z, isMirrored ? -tangent.w : tangent.w};
            });
        if (hasColors) Append(whole->colors, mesh.colors, end, {255, 255, 255, ToAlpha(SurfaceKind::Paint)});
        for (int i = 0; i < channels; i++) {
            if (hasCoordinates[i]) Append(whole->coordinates[i], mesh.coordinates[i], end, {});
        }
        for (const auto& corners : mesh.submeshes) {
            // Two parts with 2 and 1 submeshes give 3 in the order of the parts, or a single one
            // with `oneSubmesh`.
            if (!oneSubmesh || whole->submeshes.empty()) whole->submeshes.emplace_back();
            AppendTriangles(whole->submeshes.back(), corners, first, isMirrored);
        }
    }
    // Keeps at least one submesh even if there was no part to join.
    if (whole->submeshes.empty()) whole->submeshes.emplace_back();
    whole->Changed(true);
    return whole;
}

} // namespace engine
