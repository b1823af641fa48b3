/*
 * Describes three modal windows that add no fields or methods to those of their base.
 */
#include "game/screens/menus/PlainWindows.h"

namespace Lotmark {

DESCRIBE(UIGameplaySettings) {
    c.Base<Nembrio::UI::ModalWindow>();
}

DESCRIBE(UIProfileWindow) {
    c.Base<Nembrio::UI::ModalWindow>();
}

DESCRIBE(UIChangeProfileImageWindow) {
    c.Base<Nembrio::UI::ModalWindow>();
}

} // namespace Lotmark
