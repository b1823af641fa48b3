/*
 * Shows the strip of the next promoted game at one of the places along the lower or upper edge,
 * and opens the game's store page when it is pressed. Show() hides the former strip first, so an
 * object has one at most.
 */
#include "pluginmanager/partners/AdvertStrip.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideButton.h"
#include "framework/ui/localization/Label.h"
#include "pluginmanager/partners/OnGameScreen.h"
#include "pluginmanager/partners/PromotedGame.h"

namespace partners {

using namespace engine;
using Nembrio::UI::Label;

namespace {

constexpr float distance = 12; // from the edges of the screen

// 0 to 1 from the lower left of the screen.
Vector2 CornerOf(StripPlace place) {
    // Relies on StripPlace running from left to right, lower row first: 1 gives (0.5, 0), the
    // lower middle, and 5 gives (1, 1), the upper right.
    int index = static_cast<int>(place);
    return {static_cast<float>(index % 3) / 2, index < 3 ? 0.0f : 1.0f};
}

} // namespace

void AdvertStrip::Show(std::string network, StripPlace place, std::function<void()> clicked) {
    Hide();
    const PromotedGame& game = PromotedGame::Next();
    root = CreateOnGameScreen(*resources.Load<Template>("Partners/Screens/Strip"));
    if (!root) return;
    Handle<OutsideButton> button = root->Get<OutsideButton>();
    Vector2 corner = CornerOf(place);
    button->Rect().SetAnchors(corner, corner);
    button->Rect().SetPivot(corner);
    // Moves the strip inwards: corner (1, 1) gives (-12, -12), and (0.5, 0) gives (0, 12), as a
    // centred strip needs no shift sideways.
    button->Rect().SetAnchoredPosition((Vector2(0.5f, 0.5f) - corner) * 2 * distance);
    button->TargetImage()->SetSprite(game.Picture("strip"));
    root->GetBelow<Label>()->SetParameter(0, network);
    pressing = button->clicked.Add([id = game.id, clicked = std::move(clicked)] {
        clicked();
        Device::Get<Apps>().OpenAddress("market://details?id=" + id);
    });
}

// Also runs when nothing is shown, since Show() begins with it; root is then passed on empty.
void AdvertStrip::Hide() {
    RemoveFromGameScreen(std::exchange(root, nullptr));
    pressing.End();
}

} // namespace partners
