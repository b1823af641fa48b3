#include "game/vehicles/entities/Trailer.h"

namespace Lotmark {

DESCRIBE(Trailer) {
    c.Base<engine::Component>().FIELD(index);
}

} // namespace Lotmark
