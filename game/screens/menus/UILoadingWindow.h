#pragma once

#include "framework/ui/dialogs/LoadingWindow.h"

namespace Lotmark {

// The game's loading window. Only the end of the loading lifts it.
class UILoadingWindow final : public Nembrio::UI::LoadingWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(UILoadingWindow)

public:
    int RenderLayer() const override { return 5; } // above popups and messages
    void ProcessBackRequest() override {}
};

} // namespace Lotmark
