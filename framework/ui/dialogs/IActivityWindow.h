#pragma once

#include "framework/core/services/IWindow.h"

namespace Nembrio::UI {

// The window that keeps the player waiting during a long operation, such as a purchase.
class IActivityWindow : public virtual IWindow {};

} // namespace Nembrio::UI
