/*
 * Registers the fields of a medal kind by name, on top of those that Item describes.
 */
#include "game/player/profile/MultiColorMedalInfo.h"

namespace Lotmark {

DESCRIBE(MultiColorMedalInfo) {
    c.Base<Item>().FIELD(id).FIELD(isSimpleMedalType).FIELD(progressiveRewarding);
    c.FIELD(medalsSprites).FIELD(amountBackgroundSprites);
    c.FIELD(colorsNumber).FIELD(amountPerLevel).FIELD(nameLocaleKey);
}

} // namespace Lotmark
