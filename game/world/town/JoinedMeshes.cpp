#include "game/world/town/JoinedMeshes.h"

#include "engine/render/StaticBatch.h"
#include "engine/scene/Application.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(JoinedMeshes) {
    c.Base<Component>();
}

void JoinedMeshes::OnStarted() {
    if (!application.isHeadless) JoinStatic(Object());
}

} // namespace Lotmark
