/*
 * Describes the level groups, their configuration node and their catalogue to the reflection, with
 * the fields that data can fill.
 */
#include "game/flow/levels/LevelGroups.h"

namespace Lotmark {

DESCRIBE(LevelGroupParams) {
    c.FIELD(isSandbox);
}
DESCRIBE(LevelGroup) {
    c.Base<Item>().FIELD(id).FIELD(levelGroupNameLocaleKey).FIELD(parameters);
}
DESCRIBE(LevelGroupsConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}
DESCRIBE(LevelGroups) {
    c.Base<Nembrio::CoreService>();
}

} // namespace Lotmark
