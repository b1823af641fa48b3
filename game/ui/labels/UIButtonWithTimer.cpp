/*
 * Picks one of two localized texts for the label, by whether time is left.
 */
#include "game/ui/labels/UIButtonWithTimer.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(UIButtonWithTimer) {
    c.Base<Component>().FIELD(baseLocalKey).FIELD(inTimeLocalKey).FIELD(button).FIELD(label);
}

void UIButtonWithTimer::UpdateTimer(float seconds, int parameter) {
    if (!label) return;
    if (seconds <= 0) return label->SetText(baseLocalKey, engine::ToText(parameter));
    // Minutes wrap at sixty and hours are dropped: 3675 s gives 61 % 60 and 15, so 1:15.
    int whole = ToInt(seconds);
    label->SetText(inTimeLocalKey, Format("{0}:{1:00}", whole / 60 % 60, whole % 60));
}

} // namespace Lotmark
