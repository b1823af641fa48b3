/*
 * Turns an object frame by frame while rotation is on, and resets its angle at each toggle.
 */
#include "game/ui/motion/RotateImage.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(RotateImage) {
    c.Base<Component>().FIELD(rotationSpeed).FIELD(isRotating);
    c.METHOD(ToggleRotation);
}

void RotateImage::ToggleRotation(bool rotationActive) {
    // Empty until OnCreated has run, so an earlier toggle leaves the angle alone.
    if (baseRotation) Transform().SetLocalRotation(*baseRotation);
    isRotating = rotationActive;
}

void RotateImage::OnFrame() {
    if (isRotating) Transform().Turn(rotationSpeed * FrameTime());
}

} // namespace Lotmark
