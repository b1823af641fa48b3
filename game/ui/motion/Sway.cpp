/*
 * Moves an object along a sine wave around its starting position.
 */
#include "game/ui/motion/Sway.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Sway) {
    c.Base<Component>().FIELD(reach).FIELD(period);
}

void Sway::OnFrame() {
    time += FrameTime();
    // With a period of 30, it stands at middle plus reach after 7.5 seconds.
    Transform().SetLocalPosition(middle + reach * Sin(2 * Pi * time / period));
}

} // namespace Lotmark
