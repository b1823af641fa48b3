/*
 * Describes the component with its one field, the template it holds.
 */
#include "game/common/util/ReadWithScene.h"

namespace Lotmark {

DESCRIBE(ReadWithScene) {
    c.Base<engine::Component>().FIELD(what);
}

} // namespace Lotmark
