/*
 * Draws the pass's remaining share into the images and keeps it current while the pass runs. A
 * purchase, or a pass already active at the start, leads to ShowDisplay, which subscribes
 * OnUpdate. OnUpdate counts seconds and calls Refresh, which shows the share again or, once the
 * pass has run out, ends the updates until the next purchase.
 */
#include "game/player/offers/VIPPassDisplay.h"

#include "engine/ui/Image.h"
#include "engine/ui/ReadingDirection.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/player/offers/VIPPass.h"

namespace Lotmark::Gameplay {

using namespace engine;

DESCRIBE(VIPPassDisplay) {
    c.Base<Component>().FIELD(missionDisplay).FIELD(lobbyDisplay).FIELD(frame).FIELD(updateTime);
}

void VIPPassDisplay::OnStarted() {
    VIPPass::VIPPassBought.Add(this, &VIPPassDisplay::ShowDisplay);
    Refresh();
}

void VIPPassDisplay::Refresh() {
    VIPPass::Instance().Save();
    if (VIPPass::Instance().IsActive()) return ShowDisplay();
    HideDisplay();
}

void VIPPassDisplay::ShowDisplay() {
    // Each refresh of a running pass comes through here, which restarts the count.
    currentTime = 0;
    updates = Core::TarselHost()->Update.Add({this, &VIPPassDisplay::OnUpdate});
    SetFill(VIPPass::GetRemainingTimeRatio());
}

void VIPPassDisplay::HideDisplay() {
    updates.End();
    SetFill(0);
}

void VIPPassDisplay::OnUpdate() {
    // Unscaled time keeps the count going when the game's time is slowed or stopped.
    currentTime += Clock::UnscaledFrameTime();
    if (currentTime > float(updateTime)) Refresh();
}

void VIPPassDisplay::SetFill(float share) {
    if (frame) frame->SetActive(share > 0);
    for (const Handle<Image>& display : {missionDisplay, lobbyDisplay}) {
        if (!display) continue;
        display->SetFill(FillMethod::Horizontal, ReadingDirection::IsFromRight());
        display->SetFillAmount(share);
    }
}

} // namespace Lotmark::Gameplay
