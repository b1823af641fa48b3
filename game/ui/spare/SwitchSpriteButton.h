#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/Image.h"

namespace Lotmark {

// Counts clicks round a set of sprites; SetSprite shows the one that is due.
class SwitchSpriteButton : public engine::UiComponent, public engine::EventHandler {
    DESCRIBED(SwitchSpriteButton)

public:
    std::vector<engine::Ref<engine::Sprite>> sprites;
    int currentSprite = 0;

    virtual void SetSprite();

    void OnPointerClick(engine::PointerEvent& e) override;
};

} // namespace Lotmark
