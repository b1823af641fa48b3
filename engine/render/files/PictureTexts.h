#pragma once

#include "engine/base/Bytes.h"

#include <map>
#include <string>

namespace engine {

// The texts that a PNG file carries before its pixels, by keyword; see PictureExtras.h.
std::map<std::string, std::string> ReadPictureTexts(ByteView png);

} // namespace engine
