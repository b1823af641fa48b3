#pragma once

#include "framework/ui/windows/ModalWindow.h"
#include "game/progression/crates/LootHandler.h"

namespace Lotmark {

// Hands the player what was in a crate.
class UILootOpenWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UILootOpenWindow)

public:
    void ShowItems(const LootHandler::Items& items, const std::string& crateID); // credits them
};

} // namespace Lotmark
