/*
 * Describes two small records by the names of their fields.
 */
#include "game/common/catalogues/Records.h"

#include "engine/reflect/Describe.h"

namespace Lotmark {

DESCRIBE(CarData) {
    c.FIELD(id);
}

DESCRIBE(Entry) {
    c.FIELD(key).FIELD(val);
}

} // namespace Lotmark
