#pragma once

#include "game/garage/customizing/windows/ColorSlot.h"

namespace Nembrio::Effects {
class Effect;
}

namespace Lotmark::Customization {

// A palette. It makes further slots as it needs them, and hides those that it has to spare.
class ColorPicker final : public engine::Component {
    DESCRIBED(ColorPicker)

public:
    std::vector<engine::Handle<Nembrio::Effects::Effect>> effects; // empty: all from its object down
    std::vector<engine::Handle<ColorSlot>> slots;                  // at least one, of which others are copies
    engine::Handle<engine::SceneObject> slotContainer;

    void Init(std::vector<engine::Color> palette);
    engine::Color SelectedColor() const;               // of any palette; clear without a selection
    void SetSelectedColor(const engine::Color& color); // one that it lacks leaves the selection
    bool HasSelection() const;                         // the selected slot is one of its own

    void Show();
    void Hide();
    void Toggle() { isShown ? Hide() : Show(); }

    void OnCreated() override;

private:
    std::vector<engine::Color> colors;
    bool isShown = false;
};

} // namespace Lotmark::Customization
