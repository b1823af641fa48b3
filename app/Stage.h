#pragma once

namespace app {

// Lets a scene or template be seen that has meshes but no camera: what is small from close by, what is large
// from near its origin.
void SetUpStage();

} // namespace app
