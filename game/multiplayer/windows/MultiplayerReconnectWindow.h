#pragma once

#include "engine/ui/RawImage.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/HudWindow.h"

namespace Lotmark::Multiplayer {

// Covers the road until the player is in a room again. Pause and map work over it, and the clock of a mission
// that he plays alone stands meanwhile.
class MultiplayerReconnectWindow final : public Nembrio::UI::HudWindow {
    DESCRIBED(MultiplayerReconnectWindow)

public:
    engine::Handle<engine::RawImage> image;
    engine::Handle<Nembrio::UI::Label> label;
    float refreshTime = 0.5f; // seconds from one dot to the next

protected:
    void OnWillShow() override;
    void OnHidden() override;

private:
    void Refresh();
    void StopClock();
    void HoldCar(); // he would drive blindly
    void UpdateText();

    bool hasStoppedClock = false;
    engine::Subscription updating, followingCar;
    double lastUpdateTime = 0;
    int dotCount = 0;
};

} // namespace Lotmark::Multiplayer
