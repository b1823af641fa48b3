#pragma once

#include "framework/ui/windows/ModalWindow.h"

namespace Lotmark {

// Asks whether to quit.
class QuitPopup final : public Nembrio::UI::ModalWindow {
    DESCRIBED(QuitPopup)

public:
    void ApplicationQuit();
};

// Quits without asking.
class QuitOnEscapeOrBack final : public engine::Component {
    DESCRIBED(QuitOnEscapeOrBack)

public:
    void OnFrame() override;
};

// Lets the player change what he has consented to.
class ConsentsButton final : public engine::Component {
    DESCRIBED(ConsentsButton)

public:
    void ShowRodoPanel();
};

} // namespace Lotmark
