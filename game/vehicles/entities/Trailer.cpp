#include "game/vehicles/entities/Trailer.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Trailer) {
    c.Base<Component>().FIELD(index);
}

} // namespace Lotmark
