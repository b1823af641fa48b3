#pragma once

#include "framework/ui/localization/Label.h"
#include "game/multiplayer/windows/BackgroundScreenshotWindow.h"

namespace Lotmark::Multiplayer {

// Covers the game until the player is in a room again. The clock of a mission that he plays alone stands
// meanwhile.
class MultiplayerReconnectWindow final : public BackgroundScreenshotWindow,
                                         public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(MultiplayerReconnectWindow)

public:
    engine::Handle<Nembrio::UI::Label> label;
    float refreshTime = 0.5f; // seconds from one dot to the next

    void ProcessBackRequest() override {}

protected:
    void OnWillShow() override;
    void OnHidden() override;

private:
    void Refresh();
    void StopClock();
    void UpdateText();

    bool hasStoppedClock = false;
    engine::Subscription updating;
    double lastUpdateTime = 0;
    int dotCount = 0;
};

} // namespace Lotmark::Multiplayer
