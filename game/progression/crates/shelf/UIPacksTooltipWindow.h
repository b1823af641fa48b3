#pragma once

#include "framework/ui/windows/ModalWindow.h"

namespace engine {
class Image;
}
namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

struct LootDropProbability;

// Says for one crate at a time what it may hold, and how likely that is.
class UIPacksTooltipWindow final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIPacksTooltipWindow)

public:
    engine::Handle<Nembrio::UI::Label> title;
    engine::Handle<engine::Image> crateImage;
    std::vector<engine::Handle<engine::SceneObject>> dataRows; // each with a label
    // Keys of texts. The order has places for item, "at least" and quantity.
    std::string localeChanceFor, localeAtLeast, localeItem, localeItems;
    std::string localeProbabilityMessageOrder;

    void RefreshItems();
    void CycleNextCrate() { Cycle(1); }
    void CyclePreviousCrate() { Cycle(-1); }

protected:
    void OnWillShow() override;

private:
    void Cycle(int step);
    std::string InWords(const LootDropProbability& line) const;

    int showedCrateIndex = 0;
};

} // namespace Lotmark
