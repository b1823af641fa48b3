/*
 * Enters groups of detail levels into RenderWorld while they are enabled. Changed levels are taken
 * over by removing the group and adding it again.
 */
#include "engine/render/LevelGroup.h"

#include "engine/render/drawing/RenderWorld.h"

namespace engine {

DESCRIBE(DetailLevel) {
    c.Name("DetailLevel").FIELD(height).FIELD(renderers);
}
DESCRIBE(LevelGroup) {
    c.Name("LevelGroup").Base<Component>();
    c.FIELD(levels);
}

void LevelGroup::OnEnabled() {
    RenderWorld::Add(*this);
}
void LevelGroup::OnDisabled() {
    RenderWorld::Remove(*this);
}

void LevelGroup::MarkChanged() {
    if (!IsActive()) return;
    RenderWorld::Remove(*this);
    RenderWorld::Add(*this);
}

} // namespace engine
