#include "game/progression/crates/UILootOpenWindow.h"

namespace Lotmark {

DESCRIBE(UILootOpenWindow) {
    c.Base<Nembrio::UI::ModalWindow>();
}

void UILootOpenWindow::ShowItems(const LootHandler::Items& items, const std::string&) {
    LootHandler::AddItemsToPlayer(items);
}

} // namespace Lotmark
