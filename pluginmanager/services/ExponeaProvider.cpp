/*
 * Tells the engine's type descriptions that this provider is an IProvider.
 */
#include "pluginmanager/services/ExponeaProvider.h"

namespace PM {

DESCRIBE(ExponeaProvider) {
    c.Base<IProvider>();
}

} // namespace PM
