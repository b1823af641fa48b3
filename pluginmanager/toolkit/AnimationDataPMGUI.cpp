/*
 * Describes the animation enums and the declared animation to the engine's reflection, value by
 * value and field by field. It holds no logic, but has to keep step with the header: a new enum
 * value or field needs its entry here too.
 */
#include "pluginmanager/toolkit/AnimationDataPMGUI.h"

#include "engine/reflect/Describe.h"

namespace PM {

using namespace engine;

DESCRIBE(AnimationType) {
    c.VALUE(Move).VALUE(Scale).VALUE(Rotate);
}
DESCRIBE(PositionType) {
    c.VALUE(LocalPosition).VALUE(CurrentPosition).VALUE(ScreenEdgeInside).VALUE(ScreenEdgeOutside);
    c.VALUE(RelativeVector);
}
DESCRIBE(ScaleType) {
    c.VALUE(LocalScale).VALUE(CurrentScale).VALUE(RelativeScale);
}
DESCRIBE(RotationType) {
    c.VALUE(LocalRotation).VALUE(CurrentRotation);
}
DESCRIBE(ColorType) {
    c.VALUE(Color).VALUE(CurrentColor);
}
DESCRIBE(AlphaType) {
    c.VALUE(Alpha).VALUE(CurrentAlpha);
}
// All fields are listed, grouped as in the struct, also those of colour and alpha, although only
// some readers use them.
DESCRIBE(AnimationDataPMGUI) {
    c.FIELD(animationType).FIELD(isUsed).FIELD(ease);
    c.FIELD(positionFromType).FIELD(positionFrom).FIELD(positionFromEdge).FIELD(edgeMarginFrom);
    c.FIELD(positionToType).FIELD(positionTo).FIELD(positionToEdge).FIELD(edgeMarginTo);
    c.FIELD(compensateLocalPosition);
    c.FIELD(scaleFromType).FIELD(scaleFrom).FIELD(scaleToType).FIELD(scaleTo);
    c.FIELD(rotationFromType).FIELD(rotationFrom).FIELD(rotationToType).FIELD(rotationTo);
    c.FIELD(colorFromType).FIELD(colorFrom).FIELD(colorToType).FIELD(colorTo);
    c.FIELD(alphaFromType).FIELD(alphaFrom).FIELD(alphaToType).FIELD(alphaTo).FIELD(material);
}

} // namespace PM
