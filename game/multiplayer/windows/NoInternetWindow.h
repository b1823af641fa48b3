#pragma once

#include "framework/ui/localization/Label.h"
#include "game/multiplayer/windows/BackgroundScreenshotWindow.h"

namespace Lotmark::Multiplayer {

// Says that the server was not found, and offers another try or a game alone. Entering a room hides it.
class NoInternetWindow final : public BackgroundScreenshotWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(NoInternetWindow)

public:
    engine::Handle<Nembrio::UI::Label> explanation;

    void TryConnect();
    void PlayOffline();
    void ProcessBackRequest() override { PlayOffline(); }
    int RenderLayer() const override { return 6; }

protected:
    void OnWillShow() override;
};

} // namespace Lotmark::Multiplayer
