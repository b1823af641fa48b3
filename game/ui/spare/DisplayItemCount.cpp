/*
 * Shows a count in a label, at once or by way of CountAnimation. SetCount stores the new amount
 * and chooses the way. Both ways end in ShowNumber, which formats for the player's culture and
 * passes the text to SetLabelText.
 */
#include "game/ui/spare/DisplayItemCount.h"

#include "engine/base/Format.h"
#include "framework/ui/localization/PlayersCulture.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DisplayItemCount) {
    c.Base<Component>();
    c.FIELD(label).FIELD(animate).FIELD(baseAnimationtime).FIELD(animationDelay).FIELD(scaleFactor);
    c.FIELD(displayFormat);
}

void DisplayItemCount::OnCreated() {
    animation.Attach(this, &Target().Transform(), {this, &DisplayItemCount::ShowNumber});
}

// A count may be set before the object was ever active.
Nembrio::UI::Label& DisplayItemCount::Target() {
    if (!label) label = Get<Nembrio::UI::Label>();
    return *label;
}

void DisplayItemCount::SetCount(int value) {
    constexpr float beatSeconds = 0.15f;
    // Stored before anything is shown, so Count gives the new amount while the label may still be
    // counting.
    int previous = std::exchange(count, value);
    if (!animate || !IsActive()) {
        // A running count is ended first, so that it cannot write over the value shown next.
        animation.Finish();
        return ShowNumber(value);
    }
    // By default a rise scales by 1.25 and a fall by 0.8; an equal value counts as a fall.
    float factor = value > previous ? scaleFactor : 1 / scaleFactor;
    Vector3 base = animation.BaseScale();
    // The default 0.5 seconds leave a hold of 0.35 after the beat; a baseAnimationtime under 0.15
    // would make it negative.
    animation.Play(previous, value, baseAnimationtime,
                   {.scale = {base.x * factor, base.y * factor, base.z},
                    .seconds = beatSeconds,
                    .holdSeconds = baseAnimationtime - beatSeconds});
}

void DisplayItemCount::ShowNumber(int number) {
    SetLabelText(Format(Nembrio::Localization::PlayersCulture(), "{0:n0}", number));
}

void DisplayItemCount::SetLabelText(std::string_view value) {
    if (displayFormat.empty()) return Target().SetTextDirectly(value);
    Target().SetText(displayFormat, value);
}

} // namespace Lotmark
