#pragma once

namespace Lotmark {

// Lets the driver feel a blow of this strength, 0..1: the camera shakes, and so does the gamepad that he
// holds.
void Jolt(float strength);

} // namespace Lotmark
