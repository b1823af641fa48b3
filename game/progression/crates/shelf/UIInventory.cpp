/*
 * Whenever the window is about to show, its panels are filled from the configured part types,
 * matched by index.
 */
#include "game/progression/crates/shelf/UIInventory.h"

#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/garage/crafting/widgets/UIPartTypeItemPanel.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIInventory) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(amountImageColor).FIELD(partTypeItemPanels);
}

void UIInventory::OnWillShow() {
    ModalWindow::OnWillShow();
    RefreshItems();
}

void UIInventory::RefreshItems() {
    auto types = Garage::CraftingPartTypeConfigNode::Read()->partsTypes;
    // The shorter list sets the end: surplus types are not shown, and surplus panels are left as
    // they are.
    for (std::size_t i = 0; i < std::min(types.size(), partTypeItemPanels.size()); ++i) {
        partTypeItemPanels[i]->AmountImageColor = amountImageColor;
        partTypeItemPanels[i]->ShowItemsOfType(*types[i]);
    }
}

} // namespace Lotmark
