/*
 * Builds flat meshes that show the upper part of a picture, moves and scales texture coordinates,
 * and writes the contents of meshes into the log. CreateMeshFilterOfType takes its mesh from
 * CreateMeshOfType and puts it on a new object in the active scene. All methods but OnStarted are
 * static and need no instance.
 */
#include "pluginmanager/spare/TextureOperations.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace PM {

using namespace engine;

namespace {

constexpr float lowerEdge = 0.375f; // of the part that is shown

template <class Values, class Write>
void LogList(const std::string& title, const Values& values, const Write& write) {
    LogInfo(title);
    for (const auto& value : values) LogInfo(write(value));
}

std::string PointText(const Vector2& point) {
    return Format("({0}, {1})", point.x, point.y);
}

} // namespace

DESCRIBE(TextureOperations) {
    c.Base<Component>();
}

void TextureOperations::OnStarted() {
    if (!instance) instance = this;
}

void TextureOperations::MoveUvByOffset(std::span<Vector2> coordinates, const Vector2& offset) {
    for (Vector2& point : coordinates) point += offset;
}

// Scales from the point (0, 0), so an offset added before is scaled too: 0.5 moved by 0.25 and
// then doubled is 1.5, but doubled first and then moved it is 1.25.
void TextureOperations::ScaleUv(std::span<Vector2> coordinates, float scale) {
    for (Vector2& point : coordinates) point *= scale;
}

Vector2 TextureOperations::TilingToAtlasElementOfType(int type) {
    if (type != 0) return {};
    Vector2 tiling = {1, 0.325f};
    LogInfo("TILING VECTOR: " + PointText(tiling));
    return tiling;
}

Ref<Mesh> TextureOperations::CreateMeshOfType(int type) {
    Ref<Mesh> mesh = Make<Mesh>();
    if (type != 0) return mesh;
    // The face is 1 wide and 1 - 0.375 = 0.625 high. Corners and coordinates hold the same numbers
    // in the same order; if only one of them changes, the picture is stretched or shifted.
    mesh->SetPositions(std::array<Vector3, 4>{{{0, 1, 0}, {1, 1, 0}, {1, lowerEdge, 0}, {0, lowerEdge, 0}}});
    constexpr std::array<Vector2, 4> coordinates = {{{0, 1}, {1, 1}, {1, lowerEdge}, {0, lowerEdge}}};
    mesh->SetTextureCoordinates(coordinates, 0);
    mesh->SetTextureCoordinates(coordinates, 1);
    // Both triangles share the edge between corners 0 and 2 and run the same way round, so that
    // they face the same side.
    mesh->SetTriangles(std::array<std::uint32_t, 6>{0, 1, 2, 2, 3, 0});
    return mesh;
}

Handle<MeshHolder> TextureOperations::CreateMeshFilterOfType(int type) {
    // The object is created for an unknown type as well, and then holds an empty mesh.
    Handle<MeshHolder> holder = scenes.Active()->Create("MeshHolder")->Add<MeshHolder>();
    holder->SetMesh(CreateMeshOfType(type));
    return holder;
}

void TextureOperations::DebugMeshVertices(const Mesh& mesh) {
    LogList("Mesh: " + mesh.name + " verticles:", mesh.Positions(),
            [](const Vector3& place) { return Format("({0}, {1}, {2})", place.x, place.y, place.z); });
    LogInfo(" --- --- --- ");
}

void TextureOperations::DebugMeshTriangles(const Mesh& mesh) {
    LogList("Mesh: " + mesh.name + " triangles:", mesh.Triangles(),
            [](std::uint32_t corner) { return std::to_string(corner); });
    LogInfo(" --- --- --- ");
}

void TextureOperations::DebugMeshUv(const Mesh& mesh) {
    LogInfo("UVUVUVUVUVUUVUV");
    LogList("uv:", mesh.TextureCoordinates(0), PointText);
    LogList("uv1:", mesh.TextureCoordinates(1), PointText);
    LogList("uv2:", mesh.TextureCoordinates(2), PointText);
}

} // namespace PM
