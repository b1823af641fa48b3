/*
 * Keeps tyre marks as cross sections in a ring, each linked by number to the one before it in its
 * trail. The AddSkidMark overloads all lead to Add, which only stores a section and sets a flag;
 * OnFrame then rebuilds the mesh once, however many marks came in. Numbers keep counting up, and
 * Section wraps them to a slot.
 */
#include "game/vehicles/physics/wheels/Skidmarks.h"

#include "engine/render/MeshHolder.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(Skidmarks) {
    c.Base<Component>();
    c.FIELD(maxMarks).FIELD(markWidth).FIELD(groundOffset).FIELD(useMinDistance).FIELD(minDistance);
    c.FIELD(atlasMaxTexturesCount).FIELD(up);
}

void Skidmarks::OnCreated() {
    // At least one, because Section divides by the size.
    sections.resize(std::size_t(std::max(maxMarks, 1)));
    // A section closes at most one quad, with four corners and six indices, so the lists need not
    // grow later.
    vertices.reserve(4 * sections.size());
    colors.reserve(4 * sections.size());
    uvs.reserve(4 * sections.size());
    triangles.reserve(6 * sections.size());
    mesh = Make<Mesh>();
    mesh->name = "Skid marks";
    Object().GetOrAdd<MeshHolder>()->SetMesh(mesh);
}

int Skidmarks::AddSkidMark(const Vector3& pos, const Vector3& normal, float intensity, int lastIndex,
                           const Color& skidmarkColor) {
    return Add(pos, normal, lastIndex, skidmarkColor.WithAlpha(intensity), 0);
}

int Skidmarks::AddSkidMark(const Vector3& pos, const Vector3& normal, float intensity, int lastIndex,
                           int textureIndex) {
    return Add(pos, normal, lastIndex, Color(Section(numMarks).color).WithAlpha(intensity), textureIndex);
}

int Skidmarks::AddSkidMark(const Vector3& pos, float intensity, int lastIndex, int textureIndex) {
    return AddSkidMark(pos, up, intensity, lastIndex, textureIndex);
}

int Skidmarks::Add(const Vector3& pos, const Vector3& normal, int lastIndex, const Color& color,
                   int textureIndex) {
    if (color.a < 0) return -1;
    MarkSection added{pos + normal * groundOffset, {}, color.To32(), lastIndex, textureIndex};
    if (lastIndex != -1) {
        MarkSection& last = Section(lastIndex);
        // Too close to the last mark: the trail still ends there, and the caller goes on with the
        // same number, so small moves add up until they reach the distance.
        if (useMinDistance && Distance(added.pos, last.pos) < minDistance) return lastIndex;
        added.side = Cross(added.pos - last.pos, normal).Normalized() * (markWidth / 2);
        // The first section of a trail has no direction until the second one arrives, so it takes
        // over that one's side.
        if (last.lastIndex == -1) last.side = added.side;
    }
    Section(numMarks) = added;
    updated = true;
    return numMarks++;
}

void Skidmarks::OnFrame() {
    if (!std::exchange(updated, false)) return;
    vertices.clear();
    colors.clear();
    uvs.clear();
    triangles.clear();
    // With 1024 slots and 1030 marks, numbers 6 to 1029 are left and this is 6, so sections linked
    // to 6 or lower are not drawn; their link may point to a slot that now holds another mark.
    // While the ring is not full it is -1, which leaves out just the trail starts and the unused
    // slots.
    int leaving = std::max(numMarks - int(sections.size()), -1); // the next to be overwritten
    for (const MarkSection& section : sections) {
        if (section.lastIndex > leaving) AddQuad(Section(section.lastIndex), section);
    }
    mesh->SetPositions(vertices);
    mesh->SetTriangles(triangles);
    mesh->SetColors(std::span<const Color32>(colors));
    mesh->SetTextureCoordinates(uvs);
}

void Skidmarks::AddQuad(const MarkSection& from, const MarkSection& to) {
    auto first = std::uint32_t(vertices.size());
    // Each texture takes one column: index 1 of 4 spans 0.25 to 0.5.
    float left = float(from.textureIndex) / float(atlasMaxTexturesCount);
    float right = left + 1 / float(atlasMaxTexturesCount);
    vertices.insert(vertices.end(),
                    {from.pos + from.side, from.pos - from.side, to.pos + to.side, to.pos - to.side});
    colors.insert(colors.end(), {from.color, from.color, to.color, to.color});
    uvs.insert(uvs.end(), {{left, 0}, {right, 0}, {left, 1}, {right, 1}});
    triangles.insert(triangles.end(), {first, first + 2, first + 1, first + 2, first + 3, first + 1});
}

} // namespace Kordyn
