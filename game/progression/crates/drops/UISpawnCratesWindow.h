#pragma once

#include "framework/ui/windows/ModalWindow.h"

namespace engine {
class Selectable;
}

namespace Lotmark {

class DropLootCratesButton;

// Offers to have crates dropped on the town, for Diamonds or for a video.
class UISpawnCratesWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UISpawnCratesWindow)

public:
    // Each may be none.
    engine::Handle<engine::SceneObject> videoButtonPanel;
    engine::Handle<DropLootCratesButton> diamondsButton;
    engine::Handle<DropLootCratesButton> videoButton;
    engine::Handle<engine::SceneObject> orderedNote; // shows once he has bought a drop
    engine::Handle<engine::Selectable> backButton;

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnPatched() override { FillOffers(); }

private:
    void FillOffers();
    engine::Handle<engine::Selectable> ShowBestOffer();
};

} // namespace Lotmark
