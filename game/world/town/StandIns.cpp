#include "game/world/town/StandIns.h"

#include "engine/scene/Scene.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(StandIns) {
    c.Base<Component>();
}
DESCRIBE(ChunkContent) {
    c.Base<Component>();
}

void ChunkContent::OnEnabled() {
    scenes.ForEach<StandIns>([this](StandIns& all) { standIn = all.Object().Child(Object().Name()); });
    if (standIn) standIn->SetActive(false);
}

void ChunkContent::OnDisabled() {
    if (standIn) standIn->SetActive(true);
}

} // namespace Lotmark
