#include "game/screens/menus/UILoadingWindow.h"

namespace Lotmark {

DESCRIBE(UILoadingWindow) {
    c.Base<Nembrio::UI::LoadingWindow>();
}

} // namespace Lotmark
