/*
 * Lists the fields of three label components for the engine. The medal and car upgrade labels name
 * PropertyLabel as their base, so they don't list propertyKey again.
 */
#include "game/spare/PropertyLabel.h"

#include "engine/ui/Image.h"
#include "framework/ui/controls/InputField.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PropertyLabel) {
    c.Base<Component>().FIELD(propertyKey);
}

DESCRIBE(MedalPropertyLabel) {
    c.Base<PropertyLabel>().FIELD(spriteAssetPath).FIELD(medalSprite).FIELD(medalsCountLabel);
}

DESCRIBE(CarUpgradesPropertyLabel) {
    c.Base<PropertyLabel>().FIELD(propertyValueLabel).FIELD(propertyKeyLabel);
    c.FIELD(inputField).FIELD(displayWithKey);
}

} // namespace Lotmark
