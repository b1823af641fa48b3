/*
 * Writes one colour into the block of the base class, which then applies it to the renderers:
 * either a configured colour under a configurable name, or a random one under "_Color".
 */
#include "game/common/rendering/ColorPropertyBlock.h"

#include "engine/base/Random.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ColorPropertyBlock) {
    c.Base<SetMaterialPropertyBlock>().FIELD(color).FIELD(colorPropertyName);
}
DESCRIBE(RandomColorMaterialPropertyBlock) {
    c.Base<SetMaterialPropertyBlock>();
}

void ColorPropertyBlock::SetPropertyBlock() {
    PropertyBlock().Set(PropertyId::Of(colorPropertyName), color);
}

void RandomColorMaterialPropertyBlock::SetPropertyBlock() {
    // The name is fixed, so its id is looked up once and shared by all instances.
    static const PropertyId colorId = PropertyId::Of("_Color");
    Random& random = Random::Shared();
    PropertyBlock().Set(colorId, Color::FromHsv(random.Value(), random.Value(), random.Value()));
}

} // namespace Lotmark
