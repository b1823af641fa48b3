/*
 * Describes the parts of the window as fields that its template can fill.
 */
#include "pluginmanager/crosspromo/MoreGamesView.h"

namespace PM {

using namespace engine;

DESCRIBE(MoreGamesView) {
    c.Base<Component>();
    c.FIELD(canvas).FIELD(dimmer).FIELD(banner).FIELD(scrollView).FIELD(scrollViewLayout).FIELD(close);
}

} // namespace PM
