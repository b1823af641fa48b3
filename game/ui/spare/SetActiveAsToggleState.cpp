/*
 * Describes the component's one field, the toggle whose state its start copies.
 */
#include "game/ui/spare/SetActiveAsToggleState.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SetActiveAsToggleState) {
    c.Base<Component>().FIELD(toggle);
}

} // namespace Lotmark
