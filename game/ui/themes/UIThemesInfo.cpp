/*
 * Describes the theme catalogue with the core service as its base.
 */
#include "game/ui/themes/UIThemesInfo.h"

namespace Lotmark::Themes {

DESCRIBE(UIThemesInfo) {
    c.Base<Nembrio::CoreService>();
}

} // namespace Lotmark::Themes
