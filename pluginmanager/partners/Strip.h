#pragma once

#include "framework/plugins/interfaces/IAds.h"

namespace partners {

// What the advert networks call a strip across the screen: its size in points and its place.
enum class StripSize {
    Standard, // 320 x 50
    Wide,     // 728 x 90
};
using StripPlace = Nembrio::Plugins::BannerPlacement;

} // namespace partners
