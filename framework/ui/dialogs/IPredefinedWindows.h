#pragma once

#include "engine/base/Handle.h"

namespace Nembrio::UI {

class ILoadingWindow;
class IMessageDialog;
class IMessageDialogWindow;
class IWindow;

// The windows that every game has. Each is none while no such window is registered.
class IPredefinedWindows {
public:
    virtual ~IPredefinedWindows() = default;

    virtual engine::Handle<ILoadingWindow> LoadingWindow() const = 0;
    virtual engine::Handle<IMessageDialog> MessageDialog() const = 0;
    virtual engine::Handle<IMessageDialogWindow> MessageDialogWindow() const = 0;
    virtual engine::Handle<IWindow> ActivityWindow() const = 0;
};

} // namespace Nembrio::UI
