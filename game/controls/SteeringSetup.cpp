/*
 * Describes the records of the steering configuration to the engine's reflection, and converts
 * between an element on the screen and its stored placement. SetDataFromTransform takes a snapshot
 * of the element, and IsUsable tells whether stored numbers can be laid out at all.
 */
#include "game/controls/SteeringSetup.h"

#include "engine/ui/RectTransform.h"

namespace Steering {

using namespace engine;

DESCRIBE(InputBinding) {
    c.FIELD(input).FIELD(key);
}

DESCRIBE(SteeringInput) {
    c.FIELD(id).FIELD(bindings);
}

DESCRIBE(RectTransformData) {
    c.FIELD(name).FIELD(localPosition).FIELD(localScale);
    c.FIELD(anchorMin).FIELD(anchorMax).FIELD(anchoredPosition).FIELD(sizeDelta).FIELD(pivot);
}

DESCRIBE(SteeringControl) {
    c.FIELD(path).FIELD(data).FIELD(childs);
}

DESCRIBE(SteeringTypeGroup) {
    c.FIELD(id).FIELD(localeKey).FIELD(controlls).FIELD(minSensitivity).FIELD(maxSensitivity).FIELD(version);
}

DESCRIBE(SteeringSetup) {
    c.FIELD(id).FIELD(inputs).FIELD(steeringTypes);
}

void RectTransformData::SetDataFromTransform(const RectTransform& rect) {
    name = rect.Object().Name();
    localPosition = rect.LocalPosition();
    localScale = rect.LocalScale();
    anchorMin = rect.AnchorMin();
    anchorMax = rect.AnchorMax();
    anchoredPosition = rect.AnchoredPosition();
    sizeDelta = rect.SizeDelta();
    pivot = rect.Pivot();
}

bool RectTransformData::IsUsable() const {
    Vector2 depths = {localPosition.z, localScale.z};
    for (Vector2 pair : {localPosition.XY(), localScale.XY(), depths, anchorMin, anchorMax, anchoredPosition,
                         sizeDelta, pivot}) {
        // Checked before the lengths, because a scale that is not a number would pass the test
        // against zero there.
        if (!std::isfinite(pair.x) || !std::isfinite(pair.y)) return false;
    }
    auto hasLength = [this](int axis) {
        // Either a positive size or anchors that are apart will do: sizeDelta 0 with anchors at 0
        // and 1 stretches with the parent. A negative scale passes, as it only mirrors.
        return localScale.XY()[axis] != 0 && (sizeDelta[axis] > 0 || anchorMax[axis] > anchorMin[axis]);
    };
    return hasLength(0) && hasLength(1);
}

} // namespace Steering
