#pragma once

#include "engine/base/Handle.h"

namespace Nembrio::UI {

// A window as others see it.
class IWindow {
public:
    virtual ~IWindow() = default;
};

// For a window that handles the back key itself while it has the focus.
class IBackRequestHandler {
public:
    virtual ~IBackRequestHandler() = default;
    virtual void ProcessBackRequest() = 0;
};

} // namespace Nembrio::UI
