#include "game/flow/catalogues/Item.h"

namespace Lotmark {

DESCRIBE(Item) {}

} // namespace Lotmark
