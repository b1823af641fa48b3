#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// Joins the meshes of all mesh renderers below the object that will not move any more, for fewer draw calls.
// Each renderer keeps its enabled flag, bounds and visibility.
void JoinStatic(SceneObject& root);

} // namespace engine
