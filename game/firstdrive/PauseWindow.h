#pragma once

#include "framework/ui/windows/ModalWindow.h"

namespace Lotmark::FirstDrive {

// While it is there, time and the sounds of the world stand still.
class PauseWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(PauseWindow)

public:
    void LeaveForMenu();

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace Lotmark::FirstDrive
