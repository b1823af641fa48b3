#include "game/common/catalogues/Item.h"

namespace Lotmark {

DESCRIBE(Item) {}

} // namespace Lotmark
