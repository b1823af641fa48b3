/*
 * Shows the two offers of a drop and marks the one to prefer. On opening it decides whether a
 * video can be offered, fills the offers and then ranks them; the buttons do the selling
 * themselves. Their shared event brings the window back to rank the offers again after a purchase.
 */
#include "game/progression/crates/drops/UISpawnCratesWindow.h"

#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/ui/kit/MainButton.h"
#include "game/progression/crates/drops/DropLootCrates.h"
#include "game/progression/crates/drops/DropLootCratesButton.h"
#include "game/progression/goals/GoalWindow.h"
#include "game/ui/panels/SlideInEffect.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UISpawnCratesWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(videoButtonPanel).FIELD(diamondsButton).FIELD(videoButton);
    c.FIELD(orderedNote).FIELD(backButton);
}

void UISpawnCratesWindow::Initialize() {
    ModalWindow::Initialize();
    // A purchase may have used up Diamonds or started the wait for a video, so the best offer can
    // change.
    DropLootCratesButton::OnCratesSpawned.Add(this, [this] {
        if (orderedNote) orderedNote->SetActive(true);
        ShowBestOffer();
    });
}

void UISpawnCratesWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    bool hasVideo = !Core::Plugins()->Config().IsInReview() && DropLootCrates::IsVideoAvailable();
    if (videoButtonPanel) videoButtonPanel->SetActive(hasVideo);
    if (orderedNote) orderedNote->SetActive(false);
    // Has to come before ShowBestOffer, because the video's offer is judged by the button state
    // that filling sets.
    FillOffers();
    for (const Handle<SlideInEffect>& effect : Object().GetAllBelow<SlideInEffect>(true))
        effect->StartEffect();
    Handle<Selectable> best = ShowBestOffer();
    GoalWindow::PointKeysAt(*this, best ? best : backButton);
}

void UISpawnCratesWindow::FillOffers() {
    for (const Handle<DropLootCratesButton>& offer : {diamondsButton, videoButton}) {
        if (offer && offer->Object().IsActiveSelf()) offer->FillContent();
    }
}

// What costs nothing comes first. None when he can have neither.
Handle<Selectable> UISpawnCratesWindow::ShowBestOffer() {
    Handle<Selectable> best;
    // The order is the ranking. The loop goes on after a hit, so that the other button loses its
    // leading look: with the video still waiting and enough Diamonds, the first gets false and the
    // second true.
    for (const Handle<DropLootCratesButton>& offer : {videoButton, diamondsButton}) {
        if (!offer || !offer->Object().IsActiveSelf()) continue;
        const bool isBest = !best && offer->CanBeHad();
        offer->button->Get<Nembrio::UI::MainButton>()->SetLeading(isBest);
        if (isBest) best = offer->button;
    }
    return best;
}

} // namespace Lotmark
