#pragma once

#include "tools/content/Model.h"

namespace content {

// Refuses faces of different looks that share a part of one plane: which of them is seen would change with
// every step of the camera. Throws std::runtime_error that names the place.
void CheckFlicker(const Model& model);

} // namespace content
