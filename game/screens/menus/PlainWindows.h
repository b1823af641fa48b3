#pragma once

#include "framework/ui/windows/ModalWindow.h"

// Windows that have a class only so that they can be asked for by it.
namespace Lotmark {

// The settings, as the start screen opens them.
class UIGameplaySettings final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIGameplaySettings)
};

class UIProfileWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIProfileWindow)
};

class UIChangeProfileImageWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIChangeProfileImageWindow)
};

} // namespace Lotmark
