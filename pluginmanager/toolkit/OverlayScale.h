#pragma once

#include "engine/ui/UiComponent.h"

namespace PM {

// Lets 1920 x 1080 units fill the screen below its object, as they do in the game's own windows.
class OverlayScale : public engine::UiComponent {
    DESCRIBED(OverlayScale)

public:
    void OnCreated() override;

private:
    void Fit();
};

} // namespace PM
