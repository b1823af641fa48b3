#pragma once

#include "tools/content/Model.h"

namespace content {

// Darkens the corners of a model: every corner of a face learns how much of the sky and the surroundings it
// sees.
void BakeShades(Model& model);

} // namespace content
