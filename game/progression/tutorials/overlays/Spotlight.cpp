/*
 * Turns a hint and its found controls into what is seen and what can be pressed. Show sets the
 * words, the fence and the pale controls, then frames the target and lets PointAt place arrow and
 * bubble through HintPlace. BlockAll and Clear both hide the hint, but the first closes the fence
 * entirely and the second opens it. The chosen place and the shining image are kept between
 * frames, so that the hint neither jumps nor flickers.
 */
#include "game/progression/tutorials/overlays/Spotlight.h"

#include "engine/base/Clock.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/kit/KeyHint.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/ModalWindow.h"
#include "game/progression/tutorials/overlays/PointerFence.h"

namespace Tutorials {

using namespace engine;

DESCRIBE(Spotlight) {
    c.Base<Component>().FIELD(fence).FIELD(frame).FIELD(arrow).FIELD(bubble).FIELD(words).FIELD(key);
}

namespace {

// Units of the canvas.
constexpr float frameMargin = 12;
// Equals the gap in HintPlace, so at its farthest the arrow just touches the bubble. Change both
// together.
constexpr float arrowBounce = 18;
constexpr float belowCompass = 250; // from the top, for a bubble without a target
constexpr float beyondAnyScreen = 4000;

constexpr float bouncesPerSecond = 1.6f;

void Cover(RectTransform& part, const Rect& area) {
    part.SetAnchoredPosition(area.Centre());
    part.SetSizeDelta(area.Size());
}

// With the key that hangs below a button.
Rect AreaAround(const TutorialHint::Controls& controls, const RectTransform& seenFrom) {
    // Starts inside out, so that the first control replaces both corners. Without controls it
    // would stay so; Show returns before that can happen. A control from 100 to 200 gives 88 to
    // 212 with the margin.
    Vector2 min = {beyondAnyScreen, beyondAnyScreen}, max = -min;
    auto include = [&](const RectTransform& part) {
        Rect area = part.AreaIn(seenFrom);
        min = {std::min(min.x, area.Min().x - frameMargin), std::min(min.y, area.Min().y - frameMargin)};
        max = {std::max(max.x, area.Max().x + frameMargin), std::max(max.y, area.Max().y + frameMargin)};
    };
    for (const Handle<Selectable>& control : controls) {
        include(control->Rect());
        Handle<Nembrio::UI::KeyHint> key = control->Get<Nembrio::UI::KeyHint>();
        if (key && key->cap && key->cap->IsActive()) include(*key->cap->Get<RectTransform>());
    }
    return Rect::FromMinMax(min, max);
}

} // namespace

void Spotlight::Show(const TutorialHint& hint, const TutorialHint::Controls& controls,
                     const TutorialHint::Controls& alsoUsable) {
    const RectTransform& screen = *Get<RectTransform>();
    if (words->LocalizedStringKey() != hint.text) words->SetText(hint.text);
    key->binding = hint.binding;
    bubble->Object().SetActive(true);
    frame->Object().SetActive(!controls.empty());
    arrow->Object().SetActive(!controls.empty());
    fence->Object().SetActive(hint.blocks);
    if (hint.blocks) {
        // Fence and pale controls get the same list, so what looks bright is also what can be
        // pressed.
        TutorialHint::Controls usable = controls;
        usable.insert(usable.end(), alsoUsable.begin(), alsoUsable.end());
        fence->KeepTo(usable);
        others.KeepBright(usable);
    } else {
        others.Clear();
    }
    // Only a single target shines; a group has just the frame round it.
    Shine(controls.size() == 1 ? controls.front()->TargetImage() : nullptr);
    // A hint that only speaks has no target to stand beside. On a screen whose top is at 540 its
    // bubble sits at 290.
    if (controls.empty()) return bubble->SetAnchoredPosition({0, screen.Area().Max().y - belowCompass});

    Rect target = AreaAround(controls, screen);
    Cover(*frame, target);
    PointAt(hint, target);
}

// Leaves the pale controls as they are, so they do not light up for a moment between two blocking
// hints.
void Spotlight::BlockAll() {
    HideHint();
    fence->Object().SetActive(true);
    fence->KeepTo({});
}

void Spotlight::Clear() {
    HideHint();
    fence->Object().SetActive(false);
    others.Clear();
}

void Spotlight::HideHint() {
    for (const Part& part : {frame, arrow, bubble}) part->Object().SetActive(false);
    Shine(nullptr);
}

// Windows glide in, and their controls with them, so it looks again from time to time.
void Spotlight::PointAt(const TutorialHint& hint, const Rect& target) {
    constexpr int framesBetweenLooks = 10;
    HintPlace places(*Get<RectTransform>(), arrow->Size(), bubble->Size());
    auto dialog = Core::UI()->GetWindow<Nembrio::UI::Window>(hint.window);
    // Only a modal window narrows the search for neighbours to itself; for others the dialog stays
    // null and all windows count.
    if (As<Nembrio::UI::ModalWindow>(dialog)) places.dialog = &dialog->Object();
    places.areOthersLocked = hint.blocks;
    // A new hint must not inherit the place of the one before, which would count in Choose as the
    // last choice.
    if (std::exchange(placed, &hint) != Handle<const TutorialHint>(&hint)) place.reset();
    if (!place || Clock::FrameCount() % framesBetweenLooks == 0)
        place = places.Choose(target, hint.side, place);

    constexpr float turns[] = {0, 180, 90, -90}; // degrees, for each side
    // The absolute sine gives 1.6 bounces a second, each from 0 to 18 units outwards. Unscaled
    // time keeps it moving when game time is slowed or stopped.
    const float bounce =
        arrowBounce * std::abs(std::sin(float(Clock::UnscaledTime()) * Pi * bouncesPerSecond));
    arrow->SetAnchoredPosition(places.Arrow(target, *place).Centre() +
                               HintPlace::Outwards(place->side) * bounce);
    arrow->SetLocalRotation(Quaternion::Euler(0, 0, turns[int(place->side)]));
    bubble->SetAnchoredPosition(places.Bubble(target, *place).Centre());
}

// Switches off only a shine that it switched on itself; an image that already shines is left
// alone. The early return keeps the effect from being restarted in each frame.
void Spotlight::Shine(Handle<Image> image) {
    if (image == shining) return;
    if (shining) shining->SetShine(false);
    shining = image && !image->HasShine() ? image : nullptr;
    if (shining) shining->SetShine(true);
}

} // namespace Tutorials
