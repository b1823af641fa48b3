#pragma once

#include "engine/base/Color.h"
#include "framework/ui/windows/ModalWindow.h"

namespace engine {
class Curtain;
}

namespace Lotmark {

class LootCrateButton;
class LootCrateLocked;

// The shelf: social crates above, cargo crates below. Like the shop it lies over whatever the state shows.
class LootWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(LootWindow)

public:
    using Buttons = std::vector<engine::Handle<LootCrateButton>>;

    // Each holds three slots, and then that of the free crate.
    engine::Handle<engine::SceneObject> topShelfTransform, bottomShelfTransform;
    engine::Handle<engine::Curtain> curtain;
    std::string socialCrateText, cargoCrateText, freeSocialCrateText, freeCargoCrateText; // keys
    engine::Color disabledCrateColor = engine::Color::White(); // of a free crate that a lesson holds back
    std::string videoVariantKey = "videoForCrate";

    void RefreshCrates();
    void CheckUnlockButtons(); // a shelf unlocks one crate at a time
    void AddCrate(const std::string& crateID);
    void UnlockCrate(LootCrateLocked& crate);
    [[nodiscard]] bool StartUnlockingCrate(LootCrateLocked& crate); // if not, a popup says why
    void SelectAnewOnReturn() { selectsAnew = true; }
    std::string CrateNiceName(std::string_view crateID) const; // of its kind, translated
    std::string FreeCrateNiceName(std::string_view crateID) const;

    // For testers.
    void AddCratesCheat();
    void AddDiamonds();
    void SkipTimeMinutes(int minutes);
    void ShowStore();

    void OnFrame() override;

protected:
    void Initialize() override;
    void OnWillShow() override;
    void OnShown() override;
    void OnElementEnabled() override;
    void OnWillHide() override;
    void OnPatched() override { RefreshCrates(); }

private:
    void SelectMostUrgent();

    Buttons buttons;               // of the top shelf, then of the bottom one
    double updateTimeInterval = 1; // the real second at which the clocks are next written
    bool selectsAnew = false;
};

} // namespace Lotmark
