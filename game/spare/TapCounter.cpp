/*
 * Counts presses in a shared property and shows the progress through its change event. The count
 * goes up inside IsConditionMet, so presses are noticed only while that is being called.
 */
#include "game/spare/TapCounter.h"

#include "engine/base/Format.h"
#include "engine/input/Input.h"
#include "game/common/properties/SharedProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TapCounter) {
    c.Base<SubconditionController>();
}

void TapCounter::OnCreated() {
    counter = SharedProperties::TapCount();
    counter->ValueChanged.Add(this, &TapCounter::ShowTaps);
}

void TapCounter::ShowTaps(int taps) {
    // Presses beyond the goal leave the text at "10/10".
    if (taps <= requiredTaps)
        SharedProperties::UpdatingText()->SetValue(Format("{0}/{1}", taps, requiredTaps));
}

bool TapCounter::IsConditionMet() {
    // A tap and "Submit" in the same call count as one.
    if (input.IsPressedAnywhere() || input.ButtonWentDown("Submit")) counter->SetValue(counter->Value() + 1);
    return counter->Value() >= requiredTaps;
}

} // namespace Lotmark
