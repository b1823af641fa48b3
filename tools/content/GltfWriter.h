#pragma once

#include "tools/content/Model.h"

namespace content {

// The model as the bytes of a binary glTF 2.0 file, the same on every machine.
std::string WriteGltf(const Model& model);

} // namespace content
