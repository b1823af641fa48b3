#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

#include <optional>

namespace engine {
class Image;
}

namespace Lotmark {

// Colours a tab of the UICarChangeWindow while it is chosen. One that names a garage by a UIGarageIDParam
// takes that garage's sign and colour.
class UICarChangeTab final : public engine::Component {
    DESCRIBED(UICarChangeTab)

public:
    engine::Handle<engine::Image> icon;
    engine::Color garageColor = engine::Color::White();    // of the icon
    engine::Color selectionColor = engine::Color::White(); // of the image on its object

    void SetColor() { Paint(true); }
    void ClearColor() { Paint(false); }

private:
    void TakeLookOfGarage();
    void Paint(bool isChosen);

    std::optional<engine::Color> baseColor; // known from the first painting on
};

} // namespace Lotmark
