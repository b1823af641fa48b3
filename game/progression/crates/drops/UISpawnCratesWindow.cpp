#include "game/progression/crates/drops/UISpawnCratesWindow.h"

#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"
#include "game/progression/crates/drops/DropLootCrates.h"
#include "game/progression/crates/drops/DropLootCratesButton.h"
#include "game/ui/panels/SlideInEffect.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UISpawnCratesWindow) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(videoButtonPanel).FIELD(diamondsButton).FIELD(videoButton);
    c.FIELD(orderedNote);
}

void UISpawnCratesWindow::Initialize() {
    ModalWindow::Initialize();
    DropLootCratesButton::OnCratesSpawned.Add(this, [this] {
        if (orderedNote) orderedNote->SetActive(true);
    });
}

void UISpawnCratesWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    bool hasVideo = !Core::Plugins()->Config().IsInReview() && DropLootCrates::IsVideoAvailable();
    if (videoButtonPanel) videoButtonPanel->SetActive(hasVideo);
    if (orderedNote) orderedNote->SetActive(false);
    if (diamondsButton) diamondsButton->FillContent();
    if (videoButton && hasVideo) videoButton->FillContent();
    for (const Handle<SlideInEffect>& effect : Object().GetAllBelow<SlideInEffect>(true))
        effect->StartEffect();
}

} // namespace Lotmark
