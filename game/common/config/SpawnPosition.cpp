/*
 * Lists the fields of a spawn position by name for reflection.
 */
#include "game/common/config/SpawnPosition.h"

#include "engine/reflect/Describe.h"

namespace Lotmark {

DESCRIBE(SpawnPosition) {
    c.FIELD(ID).FIELD(position).FIELD(rotation);
}

} // namespace Lotmark
