#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Vector3.h"

#include <span>

namespace engine {

// Who the mesh is made for, in metres.
struct WalkerSize {
    static constexpr float radius = 0.3f;
    static constexpr float height = 1.8f;
    static constexpr float step = 0.3f; // the highest kerb it takes
};

// The tiles of a navigation mesh as DetourMesh reads them.
Bytes BakeTiles(std::span<const Vector3> corners, std::span<const std::uint32_t> indices);

} // namespace engine
