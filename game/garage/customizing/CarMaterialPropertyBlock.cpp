/*
 * Hands the colours of a car's body and wheels, and one freely named number, to renderers through
 * property blocks. SetProfile only copies a colour from the CarSettings into a field;
 * SetPropertyBlock then writes the fields into the block. A new colour therefore shows only once
 * the block has been filled and applied again.
 */
#include "game/garage/customizing/CarMaterialPropertyBlock.h"

#include "engine/render/Renderer.h"
#include "game/garage/customizing/CarSettings.h"
#include "game/vehicles/effects/LampProperties.h"

namespace Lotmark::Customization {

using namespace engine;

DESCRIBE(CarMaterialPropertyBlock) {
    c.Base<SetMaterialPropertyBlock, Kordyn::IBrakeLamps>().FIELD(mainColor);
}

DESCRIBE(WheelMaterialPropertyBlock) {
    c.Base<SetMaterialPropertyBlock>().FIELD(rimColor).FIELD(brakeColor);
}

DESCRIBE(ChangeMaterialPropertyBlock) {
    c.Base<SetMaterialPropertyBlock>().FIELD(floatPropertyName).FIELD(value);
}

DESCRIBE(WheelPointer) {
    c.Base<Component>();
}

void CarMaterialPropertyBlock::SetProfile(const CarSettings& profile) {
    mainColor = profile.BodyColor;
}

void CarMaterialPropertyBlock::SetPropertyBlock() {
    static const PropertyId colorId = PropertyId::Of("_Color");
    PropertyBlock().Set(colorId, mainColor);
}

// Sends the block out without going through SetPropertyBlock, so the colour already in it is not
// rewritten.
void CarMaterialPropertyBlock::SetBrakeLights(float intensity) {
    PropertyBlock().Set(lampIntensityId, intensity);
    ApplyToRenderers();
}

void WheelMaterialPropertyBlock::SetProfile(const CarSettings& profile) {
    rimColor = profile.RimColor;
}

void WheelMaterialPropertyBlock::SetPropertyBlock() {
    static const PropertyId rimId = PropertyId::Of("_RimColor"), brakeId = PropertyId::Of("_BrakeColor");
    PropertyBlock().Set(rimId, rimColor);
    PropertyBlock().Set(brakeId, brakeColor);
}

void ChangeMaterialPropertyBlock::SetPropertyBlock() {
    // The name differs from object to object, so its id cannot sit in a static as those of the
    // colours do.
    PropertyBlock().Set(PropertyId::Of(floatPropertyName), value);
}

} // namespace Lotmark::Customization
