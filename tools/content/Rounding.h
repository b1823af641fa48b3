#pragma once

#include "tools/content/Model.h"

namespace content {

// Gives the corners of round materials normals of their own, so that light runs softly over the edges between
// faces.
void RoundNormals(Model& model);
// The same for a single shape whatever its material, over all but its sharpest edges.
void RoundShape(Facets& shape);

} // namespace content
