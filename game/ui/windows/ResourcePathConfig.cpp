/*
 * Describes the fields of two settings bases, of which RectGroupConfig adds its own to the
 * inherited folder.
 */
#include "game/ui/windows/ResourcePathConfig.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ResourcePathConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(resourceFolder);
}
DESCRIBE(RectGroupConfig) {
    c.Base<ResourcePathConfig>().FIELD(rectSpriteTemplatePath);
}

} // namespace Lotmark
