#pragma once

#include "engine/base/Vector3.h"
#include "engine/scene/Resources.h"

namespace engine {

// Where people can walk: baked from the triangles of pavements and crossings, kept as one tiled file.
class NavigationMesh final : public Resource {
    DESCRIBED(NavigationMesh)

public:
    // Triples of indices into the corners, clockwise as seen from above. People keep off the edges by their
    // own radius.
    static Ref<NavigationMesh> Bake(std::span<const Vector3> corners, std::span<const std::uint32_t> indices);

    static Ref<NavigationMesh> FromBytes(Bytes bytes);
    const Bytes& ToBytes() const { return bytes; }

    // Makes it the one that agents walk on. It stays until another one replaces it, also when the level
    // changes.
    void Use();

private:
    Bytes bytes;
};

} // namespace engine
