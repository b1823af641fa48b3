#pragma once

#include "framework/core/services/IWindow.h"

namespace Nembrio::UI {

// The window that covers a switch of states.
class ILoadingWindow : public virtual IWindow {
public:
    virtual float LoadingProgress() const = 0; // 0..1
    virtual void SetLoadingProgress(float progress) = 0;
};

} // namespace Nembrio::UI
