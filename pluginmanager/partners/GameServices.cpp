/*
 * Lists the values of SavedGameStatus by name for the engine's reflection.
 */
#include "pluginmanager/partners/GameServices.h"

#include "engine/reflect/Describe.h"

namespace partners {

DESCRIBE(SavedGameStatus) {
    c.VALUE(Success).VALUE(TimeoutError).VALUE(InternalError).VALUE(AuthenticationError).VALUE(BadInputError);
}

} // namespace partners
