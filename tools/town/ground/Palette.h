#pragma once

#include "engine/base/Color.h"

// The colours of the ground, as Shared/palette.xml and Shared/road.xml give them to the models.
namespace town::palette {

using engine::Color32;

inline constexpr Color32 asphalt{0x53, 0x56, 0x5b};
inline constexpr Color32 layBy{0x62, 0x64, 0x68};
inline constexpr Color32 kerb{0xb8, 0xb5, 0xab};
inline constexpr Color32 pavement{0x9e, 0x9b, 0x93};
inline constexpr Color32 joint{0x8d, 0x8b, 0x83};
inline constexpr Color32 gravel{0x9d, 0x95, 0x80};
inline constexpr Color32 grass{0x6f, 0x96, 0x4b};
inline constexpr Color32 wood{0x55, 0x88, 0x42};
inline constexpr Color32 rock{0x8f, 0x8a, 0x80};
inline constexpr Color32 quay{0x8c, 0x88, 0x7e};
inline constexpr Color32 water{0x3a, 0x7c, 0xa5};
inline constexpr Color32 paint{0xe6, 0xe6, 0xde};
inline constexpr Color32 yellow{0xdf, 0xc2, 0x6a};

} // namespace town::palette
