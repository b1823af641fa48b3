#include "game/ui/windows/UITextPopup.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UITextPopup) {
    c.Base<Nembrio::UI::HudWindow>();
}

} // namespace Lotmark
