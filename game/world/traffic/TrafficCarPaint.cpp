/*
 * Paints a pooled car by its number, so that the colours take turns.
 */
#include "game/world/traffic/TrafficCarPaint.h"

namespace TrafficSystem {

DESCRIBE(TrafficCarPaint) {
    c.Base<engine::Component>().FIELD(body).FIELD(colors).FIELD(livery).FIELD(liveryColor);
}

void TrafficCarPaint::Choose(std::size_t numberInPool, bool isFirstOfItsKind) {
    if (livery) livery->SetActive(isFirstOfItsKind);
    if (livery && isFirstOfItsKind) return body->OwnMaterial()->SetColor(liveryColor);
    // With 3 colours, number 4 gets colors[1]; the check prevents a modulo by zero.
    if (!colors.empty()) body->OwnMaterial()->SetColor(colors[numberInPool % colors.size()]);
}

} // namespace TrafficSystem
