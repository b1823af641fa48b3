#pragma once

#include "engine/render/PropertyId.h"

namespace engine {

// What nearly every shader declares.
inline const PropertyId colorId = PropertyId::Of("_Color");
inline const PropertyId mainTextureId = PropertyId::Of("_MainTex");

} // namespace engine
