/*
 * Stretches the fill over the done part of its parent by moving its anchors.
 */
#include "framework/ui/kit/ProgressBar.h"

#include "engine/ui/ReadingDirection.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(ProgressBar) {
    c.Base<UiComponent>().FIELD(fill).FIELD(value).METHOD(SetValue);
}

void ProgressBar::SetValue(float part) {
    value = part > 0 ? std::min(part, 1.0f) : 0;
    const bool isFromRight = ReadingDirection::IsFromRight();
    // At 0.3 the fill spans 0 to 0.3, or 0.7 to 1 when reading starts at the right.
    fill->SetAnchors({isFromRight ? End() : 0, 0}, {isFromRight ? 1 : End(), 1});
    fill->Object().SetActive(value > 0);
}

float ProgressBar::End() const {
    return ReadingDirection::IsFromRight() ? 1 - value : value;
}

} // namespace Nembrio::UI
