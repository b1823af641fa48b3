/*
 * Makes a dot's own colour both its present one and the initial one that a cleared state restores.
 */
#include "game/world/map/GPSNavigationItem.h"

namespace Lotmark {

DESCRIBE(GPSNavigationItem) {
    c.Base<NavigationItem>().FIELD(myColor);
}

void GPSNavigationItem::SetDefaultColor() {
    ChangeInitColor(myColor);
    SetColor(myColor);
}

void GPSNavigationItem::SetColorWithAlpha(bool transparent) {
    myColor.a = transparent ? 0 : 1;
    SetDefaultColor();
}

} // namespace Lotmark
