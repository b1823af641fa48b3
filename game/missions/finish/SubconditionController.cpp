/*
 * Describes the abstract subcondition to the engine as a plain Component.
 */
#include "game/missions/finish/SubconditionController.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SubconditionController) {
    c.Base<Component>();
}

} // namespace Lotmark
