/*
 * Shows a whole number and lets it count and scale to each new value. SetCount stores the target
 * at once and starts the animation, which writes its numbers through ShowNumber; that formats them
 * for the player's culture and passes them to SetLabelText.
 */
#include "game/ui/labels/AnimatedLabel.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/localization/PlayersCulture.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AnimatedLabel) {
    c.Base<Nembrio::UI::Label>();
    c.FIELD(animate).FIELD(textAnimationtime).FIELD(scaleAnimationTime).FIELD(scaleFactor);
}

void AnimatedLabel::OnCreated() {
    Label::OnCreated();
    animation.Attach(this, &Transform(), {this, &AnimatedLabel::ShowNumber});
    if (Core::Localization())
        languages = Core::Localization()->LanguageChanged.Add([this](auto&&...) {
            // Digit grouping depends on the culture, so the number is written again, unless
            // nothing has been shown yet.
            if (!Text().empty()) ShowNumber(count);
        });
    // The scaling must be shorter than the counting, as their difference is the hold time in
    // SetCount. With 1 second for both, scaling is cut to 0.5.
    if (scaleAnimationTime < textAnimationtime) return;
    scaleAnimationTime = textAnimationtime / 2;
    Nembrio::Log::Warning("AnimatedContentLabel: scaleAnimationTime >= textAnimationtime");
}

void AnimatedLabel::OnDisabled() {
    animation.Finish();
    Label::OnDisabled();
}

void AnimatedLabel::SetCount(int value) {
    int previous = std::exchange(count, value);
    if (value == previous) return ShowNumber(value);
    if (!animate || !IsActive()) {
        // A count still running is ended first, so that it cannot write over the new number.
        animation.Finish();
        return ShowNumber(value);
    }
    // A scaleFactor of 1.25 gives 1.25 for a rise and 0.8 for a drop.
    float factor = value > previous ? scaleFactor : 1 / scaleFactor;
    animation.Play(previous, value, textAnimationtime,
                   {.scale = {factor, factor, 1},
                    .seconds = scaleAnimationTime,
                    .holdSeconds = textAnimationtime - scaleAnimationTime,
                    .holdClock = CountAnimation::HoldClock::Game});
}

void AnimatedLabel::ShowNumber(int number) {
    SetLabelText(Format(Nembrio::Localization::PlayersCulture(), "{0:N0}", number));
}

void AnimatedLabel::SetLabelText(std::string_view value) {
    // The key itself serves as the format: "x{0}" with "500" gives "x500".
    SetTextDirectly(LocalizedStringKey().empty() ? value : Format(LocalizedStringKey(), value));
}

} // namespace Lotmark
