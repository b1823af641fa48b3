/*
 * Readies the window each time it is about to show: it settles whether the video offer is visible,
 * fills the buttons and starts the slide-in effects below it.
 */
#include "game/progression/crates/UISpawnCratesWindow.h"

#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"
#include "game/progression/crates/DropLootCrates.h"
#include "game/progression/crates/DropLootCratesButton.h"
#include "game/ui/panels/SlideInEffect.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UISpawnCratesWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(videoButtonPanel).FIELD(diamondsButton).FIELD(videoButton);
}

void UISpawnCratesWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    bool hasVideo = !Core::Plugins()->Config().IsInReview() && DropLootCrates::IsVideaAvailable();
    // Set both ways, so a panel shown at one opening is hidden at the next if the offer has gone.
    if (videoButtonPanel) videoButtonPanel->SetActive(hasVideo);
    if (diamondsButton) diamondsButton->FillContent();
    if (videoButton && hasVideo) videoButton->FillContent();
    for (const Handle<SlideInEffect>& effect : Object().GetAllBelow<SlideInEffect>(true))
        effect->StartEffect();
}

} // namespace Lotmark
