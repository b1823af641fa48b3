/*
 * Sets the target's anchored position at each enabling; without a target nothing happens.
 */
#include "game/ui/spare/MoveToPoint.h"

namespace Lotmark {

DESCRIBE(MoveToPoint) {
    c.Base<engine::Component>().FIELD(position).FIELD(target);
}

void MoveToPoint::OnEnabled() {
    if (target) target->SetAnchoredPosition(position);
}

} // namespace Lotmark
