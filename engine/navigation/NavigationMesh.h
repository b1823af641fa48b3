#pragma once

#include "engine/scene/Resources.h"

namespace engine {

// Where people can walk: baked from the triangles of pavements and crossings, saved as one tiled file.
class NavigationMesh final : public Resource {
    DESCRIBED(NavigationMesh)

public:
    // Triples of indices into the corners, clockwise as seen from above. The edge keeps a walker's radius.
    static Ref<NavigationMesh> Bake(std::span<const Vector3> corners, std::span<const std::uint32_t> indices);

    static Ref<NavigationMesh> FromBytes(std::span<const std::uint8_t> bytes);
    Bytes ToBytes() const;

    // Makes it the one that agents walk on. It stays until another one replaces it, also when the level
    // changes.
    void Use();

private:
    friend class NavigationCrowd;
    Bytes tiles;
};

} // namespace engine
