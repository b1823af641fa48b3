#include "game/store/UIStoreWindow.h"

namespace Shop {

DESCRIBE(UIStoreWindow) {
    c.Base<Nembrio::UI::ModalWindow>();
}

} // namespace Shop
