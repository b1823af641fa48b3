#pragma once

#include "engine/base/Color.h"
#include "framework/ui/windows/ModalWindow.h"

namespace Lotmark {

namespace Garage {
class UIPartTypeItemPanel;
}

// How many parts the player has of each type and rarity.
class UIInventory final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIInventory)

public:
    engine::Color amountImageColor = engine::Color::White();
    std::vector<engine::Handle<Garage::UIPartTypeItemPanel>> partTypeItemPanels; // in the order of the types

    void RefreshItems();

protected:
    void OnWillShow() override;
};

} // namespace Lotmark
