#pragma once

#include "engine/render/PropertyId.h"

namespace Lotmark {

// How strongly the lamps of the shaders "lamp" and "carpaint" glow.
inline const engine::PropertyId lampIntensityId = engine::PropertyId::Of("_Intensity");

} // namespace Lotmark
