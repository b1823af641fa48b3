#include "pluginmanager/platform/Exclusions.h"

namespace PM {

using namespace engine;

DESCRIBE(Exclusions) {
    c.Base<Component>();
}

void Exclusions::ExcludePlugins() {}

} // namespace PM
