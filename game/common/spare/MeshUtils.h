#pragma once

#include "engine/render/Mesh.h"

namespace Lotmark::MeshExtension {

// The entries at these places; none of an empty list.
template <class T>
std::vector<T> Pick(std::span<const T> list, std::span<const std::uint32_t> places) {
    std::vector<T> picked;
    if (list.empty()) return picked;
    for (std::uint32_t place : places) picked.push_back(list[place]);
    return picked;
}

// Positions, first texture coordinates, normals and colours.
void CopyVertices(const engine::Mesh& from, std::span<const std::uint32_t> which, engine::Mesh& to);

// With only the vertices that it uses, in the order of their first use. None when there is no such submesh.
engine::Ref<engine::Mesh> GetSubmesh(const engine::Mesh& mesh, int submesh);

} // namespace Lotmark::MeshExtension

// Edits of a mesh in place, for tools. Without a mesh they do nothing.
namespace Lotmark::MeshUtils {

void Rescale(const engine::Ref<engine::Mesh>& mesh, const engine::Vector3& scale);
// The point at these shares of its bounds becomes the origin.
void MovePivot(const engine::Ref<engine::Mesh>& mesh, const engine::Vector3& offset);
void SetColor(const engine::Ref<engine::Mesh>& mesh, const engine::Color& color);
void RescaleBounds(const engine::Ref<engine::Mesh>& mesh, const engine::Vector3& scale); // not the vertices

} // namespace Lotmark::MeshUtils
