#pragma once

#include "tools/content/Model.h"

namespace content {

// Gives the corners of round materials normals of their own, so that light runs softly over the edges between
// faces.
void RoundNormals(Model& model);

} // namespace content
