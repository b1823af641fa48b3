/*
 * Describes a theme's picture and tint by their field names.
 */
#include "game/common/catalogues/SpriteImageConfig.h"

#include "engine/reflect/Describe.h"

namespace Lotmark {

DESCRIBE(SpriteImageConfig) {
    c.FIELD(id).FIELD(imageAssetPath).FIELD(color);
}

} // namespace Lotmark
