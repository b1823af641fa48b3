#pragma once

#include "engine/base/Color.h"

#include <string>

namespace Lotmark {

// The picture and tint that a theme has for the images of one id.
struct SpriteImageConfig {
    std::string id;
    std::string imageAssetPath;
    engine::Color color = engine::Color::White();
};

} // namespace Lotmark
