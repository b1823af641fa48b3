#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace Lotmark::Customization {

// One swatch of a palette. Of all swatches of the game, one at most is selected.
class ColorSlot final : public engine::Component {
    DESCRIBED(ColorSlot)

public:
    inline static engine::Handle<ColorSlot> Selected;
    inline static engine::Event<> ColorChanged; // another slot is selected now

    engine::Handle<engine::Image> icon;      // none: the image of its object
    engine::Handle<engine::Image> selection; // none: the first image below
    int ColorIndex = 0;                      // in its palette

    const engine::Color& Color() const { return assignedColor; }
    void SetColor(const engine::Color& color); // it is shown opaque
    void Select();
    void SetVisible(bool visible);
    void SetActive(bool active); // shows or hides the mark of the selection

    void OnCreated() override;

private:
    void FindImages();

    engine::Color assignedColor = engine::Color::Clear();
};

} // namespace Lotmark::Customization
