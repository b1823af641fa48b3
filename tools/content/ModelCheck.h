#pragma once

#include "tools/content/Model.h"

namespace content {

// Refuses holes, shapes that are turned inside out, faces that flicker, empty meshes and more triangles than
// allowed.
// Throws std::runtime_error that names the place.
void CheckModel(const Model& model);

} // namespace content
