#include "game/rewind/ghosts/Ghost.h"

#include "engine/scene/Transform.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Ghost) {
    c.Base<Component>();
}

Handle<engine::Transform> Ghost::FirstBody() {
    Handle<Ghost> first = scenes.Find<Ghost>();
    return first ? &first->Transform() : nullptr;
}

} // namespace Lotmark
