#pragma once

#include "framework/core/services/IWindow.h"

namespace OlvexStore::UI {

// A window that serves as one of the store's popups.
class IStoreWindow : public virtual Nembrio::UI::IWindow {
public:
    using IWindow::Show;
    // Answers when the player leaves it: whether to go on.
    virtual void Show(const std::string& purchasedItem, engine::Delegate<void(bool)> callback) = 0;
};

} // namespace OlvexStore::UI
