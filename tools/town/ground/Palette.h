#pragma once

#include "engine/base/Color.h"

// The colours of the ground, as Shared/palette.xml and Shared/road.xml give them to the models.
namespace town::palette {

using engine::Color32;

inline constexpr Color32 asphalt{0x4b, 0x4f, 0x56};
inline constexpr Color32 layBy{0x5d, 0x60, 0x66};
inline constexpr Color32 kerb{0xc6, 0xc4, 0xbb};
inline constexpr Color32 pavement{0xa9, 0xa7, 0x9f};
inline constexpr Color32 joint{0x97, 0x95, 0x8e};
inline constexpr Color32 gravel{0x9d, 0x95, 0x80};
inline constexpr Color32 grass{0x7f, 0xae, 0x4c};
inline constexpr Color32 wood{0x55, 0x88, 0x42};
inline constexpr Color32 rock{0x8f, 0x8a, 0x80};
inline constexpr Color32 quay{0x8c, 0x88, 0x7e};
inline constexpr Color32 water{0x3a, 0x7c, 0xa5};
inline constexpr Color32 paint{0xe6, 0xe6, 0xde};
inline constexpr Color32 yellow{0xf6, 0xcd, 0x3a};

} // namespace town::palette
