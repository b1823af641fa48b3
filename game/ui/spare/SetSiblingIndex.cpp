/*
 * Asks for the highest possible index at each enabling, so the number of siblings need not be
 * known.
 */
#include "game/ui/spare/SetSiblingIndex.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SetSiblingIndex) {
    c.Base<Component>().FIELD(target);
}

void SetSiblingIndex::OnEnabled() {
    if (target) target->SetIndex(std::numeric_limits<int>::max());
}

} // namespace Lotmark
