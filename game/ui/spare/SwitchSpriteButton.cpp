/*
 * Steps an index round the sprites at each click; the picture changes only when SetSprite is
 * called.
 */
#include "game/ui/spare/SwitchSpriteButton.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SwitchSpriteButton) {
    c.Base<UiComponent, EventHandler>().FIELD(sprites).FIELD(currentSprite).METHOD(SetSprite);
}

void SwitchSpriteButton::OnPointerClick(PointerEvent&) {
    // With three sprites, 2 is followed by 0; with none the index stays 0.
    if (++currentSprite >= std::ssize(sprites)) currentSprite = 0;
}

void SwitchSpriteButton::SetSprite() {
    if (!sprites.empty()) Get<Image>()->SetSprite(sprites.at(currentSprite));
}

} // namespace Lotmark
