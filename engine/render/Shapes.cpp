/*
 * Builds the cube, quad and sphere, each one unit across and centred on the origin. Cube and quad
 * are put together from flat patches, the sphere from a grid of rings and sides, and MakeShape
 * turns the lists into a mesh. Each is made at its first request and then shared, so changing one
 * changes it for all who hold it.
 */
#include "engine/render/Mesh.h"

namespace engine {
namespace {

// A flat square patch around a point, seen from the side that the normal points to.
void AddPatch(std::vector<Vector3>& positions, std::vector<Vector3>& normals,
              std::vector<Vector2>& coordinates, std::vector<std::uint32_t>& corners, const Vector3& normal,
              const Vector3& right, const Vector3& up, const Vector3& centre) {
    // Corners are numbered within the whole mesh, so a patch starts after those already there: the
    // cube's second patch at 4.
    auto first = std::uint32_t(positions.size());
    for (int corner = 0; corner < 4; corner++) {
        // The corners run (0, 0), (1, 0), (1, 1), (0, 1), which serve as texture coordinates too.
        float x = corner == 1 || corner == 2 ? 1.0f : 0.0f;
        float y = corner >= 2 ? 1.0f : 0.0f;
        positions.push_back(centre + right * (x - 0.5f) + up * (y - 0.5f));
        normals.push_back(normal);
        coordinates.push_back({x, y});
    }
    // Both triangles, 0-3-2 and 0-2-1, run clockwise with right to the right and up upwards.
    // Another order would turn the patch's face away.
    for (std::uint32_t corner : {0, 3, 2, 0, 2, 1}) corners.push_back(first + corner);
}

Ref<Mesh> MakeShape(const char* name, std::span<const Vector3> positions, std::span<const Vector3> normals,
                    std::span<const Vector2> coordinates, std::span<const std::uint32_t> corners) {
    auto mesh = Make<Mesh>();
    mesh->name = name;
    mesh->SetPositions(positions);
    mesh->SetNormals(normals);
    mesh->SetTextureCoordinates(coordinates);
    mesh->SetTriangles(corners);
    return mesh;
}

Ref<Mesh> MakeCube() {
    std::vector<Vector3> positions, normals;
    std::vector<Vector2> coordinates;
    std::vector<std::uint32_t> corners;
    for (const Vector3& normal : {Vector3::Back(), Vector3::Forward(), Vector3::Left(), Vector3::Right(),
                                  Vector3::Up(), Vector3::Down()}) {
        // For top and bottom the usual up would be parallel to the normal and the cross product
        // zero, so up lies along z there.
        Vector3 up = normal.y == 0 ? Vector3::Up() : Vector3{0, 0, normal.y};
        Vector3 right = Cross(normal, up);
        AddPatch(positions, normals, coordinates, corners, normal, right, up, normal * 0.5f);
    }
    return MakeShape("Cube", positions, normals, coordinates, corners);
}

Ref<Mesh> MakeQuad() {
    std::vector<Vector3> positions, normals;
    std::vector<Vector2> coordinates;
    std::vector<std::uint32_t> corners;
    AddPatch(positions, normals, coordinates, corners, Vector3::Back(), Vector3::Right(), Vector3::Up(), {});
    return MakeShape("Quad", positions, normals, coordinates, corners);
}

Ref<Mesh> MakeSphere() {
    constexpr int rings = 12;
    constexpr int sides = 20;
    std::vector<Vector3> positions, normals;
    std::vector<Vector2> coordinates;
    std::vector<std::uint32_t> corners;
    for (int ring = 0; ring <= rings; ring++) {
        // The last side repeats the first in place but has 1 instead of 0 as its texture
        // coordinate; otherwise the last strip would run back through the whole picture. That
        // makes 13 x 21 = 273 vertices.
        for (int side = 0; side <= sides; side++) {
            float height = Pi * ring / rings;
            float around = 2 * Pi * side / sides;
            // The angle starts at the lower pole, where y is -1, and ends at the upper one.
            Vector3 way = {Sin(height) * Cos(around), -Cos(height), Sin(height) * Sin(around)};
            positions.push_back(way * 0.5f);
            normals.push_back(way);
            coordinates.push_back({float(side) / sides, float(ring) / rings});
        }
    }
    for (std::uint32_t ring = 0; ring < rings; ring++) {
        for (std::uint32_t side = 0; side < sides; side++) {
            // A row has 21 vertices, so b lies one ring above a: for ring 1 and side 0, a is 21
            // and b is 42.
            std::uint32_t a = ring * (sides + 1) + side;
            std::uint32_t b = a + sides + 1;
            // At a pole a whole row falls into one point, so one triangle of each pair would have
            // no area and is left out. 440 triangles remain.
            if (ring > 0) corners.insert(corners.end(), {a, b + 1, a + 1});
            if (ring < rings - 1) corners.insert(corners.end(), {a, b, b + 1});
        }
    }
    return MakeShape("Sphere", positions, normals, coordinates, corners);
}

} // namespace

Ref<Mesh> Mesh::Cube() {
    static const Ref<Mesh> cube = MakeCube();
    return cube;
}
Ref<Mesh> Mesh::Sphere() {
    static const Ref<Mesh> sphere = MakeSphere();
    return sphere;
}
Ref<Mesh> Mesh::Quad() {
    static const Ref<Mesh> quad = MakeQuad();
    return quad;
}

} // namespace engine
