#pragma once

#include "framework/core/services/ICoreService.h"
#include "framework/core/services/IWindow.h"

namespace Nembrio::UI {

// The windows of the game: `Core::UI()`.
class IUIService : public virtual ICoreService {
public:
    virtual engine::Handle<IWindow> GetCurrentFocusedWindow() = 0;
    virtual engine::Handle<IWindow> HideCurrentFocusedWindow() = 0; // none when no window has the focus
};

} // namespace Nembrio::UI
