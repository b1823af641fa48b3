/*
 * Scores possible spots for a hint's arrow and bubble and picks the cheapest. Choose gathers the
 * neighbours once, then tries each side with several shifts; for every candidate Arrow and Bubble
 * compute the rectangles, and the area they share with other content is the main cost. Arrow and
 * Bubble depend only on the sizes, the target and the choice, so a caller can draw exactly what
 * was scored.
 */
#include "game/progression/tutorials/overlays/HintPlace.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/TextElement.h"
#include "game/progression/tutorials/overlays/TutorialHintsWindow.h"

namespace Tutorials {

using namespace engine;

namespace {

constexpr float gap = 18; // units between arrow and bubble, into which the arrow bounces
constexpr float screenMargin = 24;
constexpr float weightOfControls = 20; // a notice soon goes, and they are pressed at any time

// The overlap of two rectangles in square units. Both extents must be positive: two negative ones,
// from rectangles apart on both axes, would otherwise multiply to a positive area.
float Shared(const Rect& a, const Rect& b) {
    const Vector2 size = Min(a.Max(), b.Max()) - Max(a.Min(), b.Min());
    return size.x > 0 && size.y > 0 ? size.x * size.y : 0;
}

Rect Around(Vector2 centre, Vector2 size) {
    return Rect::FromMinMax(centre - size / 2, centre + size / 2);
}

// Something to read, to press or to look at, not the ground behind it.
bool IsContent(const Graphic& graphic) {
    if (auto* text = dynamic_cast<const TextElement*>(&graphic)) return !text->Text().empty();
    return graphic.IsHitTarget() || (graphic.Object().Children().empty() && graphic.Color().a > 0.1f);
}

} // namespace

// The array follows the order of Side: Above, Below, Left, Right, with y pointing up.
Vector2 HintPlace::Outwards(TutorialHint::Side side) {
    constexpr Vector2 ways[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    return ways[int(side)];
}

Rect HintPlace::Arrow(const Rect& target, const Choice& choice) const {
    const Vector2 outwards = Outwards(choice.side);
    return Around(target.Centre() + Scale(outwards, target.Size() / 2) + outwards * (arrowSize.y / 2),
                  arrowSize);
}

// Stacks outwards from the target. With a target 100 high centred at 0, an arrow 60 high and a
// bubble 100 high, Above puts the arrow's centre at 80 and the bubble's at 80 + 30 + 18 + 50 =
// 178. A shift of 1 moves the bubble until its edge is flush with the arrow's.
Rect HintPlace::Bubble(const Rect& target, const Choice& choice) const {
    const Vector2 outwards = Outwards(choice.side), along = {std::abs(outwards.y), std::abs(outwards.x)};
    Vector2 middle = Arrow(target, choice).Centre() + outwards * (arrowSize.y / 2 + gap) +
                     Scale(outwards, bubbleSize / 2) +
                     Scale(along, bubbleSize - arrowSize) * (choice.shift / 2);
    // Keeps the whole bubble on the screen. This can push it back over the arrow or the target,
    // which is why Choose charges for both.
    const Vector2 room = screen.Size() / 2 - bubbleSize / 2 - Vector2(screenMargin, screenMargin);
    return Around(Min(Max(middle, -room), room), bubbleSize);
}

std::vector<HintPlace::Neighbour> HintPlace::Neighbours(const Rect& target) const {
    const float largest = screen.Size().x * screen.Size().y / 8; // beyond that it is a ground
    // The hint's own window is left out below, or the bubble would shun itself. The screen must
    // therefore lie below a TutorialHintsWindow.
    Handle<SceneObject> own = &screen.Object().GetAbove<TutorialHintsWindow>()->Object();
    std::vector<Neighbour> neighbours;
    const SceneObject& all = dialog ? *dialog : Canvas::Above(*own)->Root()->Object();
    for (const Handle<Graphic>& graphic : all.GetAllBelow<Graphic>()) {
        if (graphic->Object().IsBelow(*own) || !IsContent(*graphic)) continue;
        const Rect area = graphic->Rect().AreaIn(screen);
        // A label or icon lying more than nine tenths inside the target belongs to it and is no
        // obstacle.
        const bool isPartOfTarget = Shared(area, target) > 0.9f * area.width * area.height;
        if (isPartOfTarget || area.width * area.height > largest) continue;
        if (CanvasGroup::OpacityAbove(graphic->Object()) < 0.1f) continue;
        neighbours.push_back({area, graphic->IsHitTarget() && !areOthersLocked ? weightOfControls : 1});
    }
    return neighbours;
}

HintPlace::Choice HintPlace::Choose(const Rect& target, TutorialHint::Side wished,
                                    std::optional<Choice> last) const {
    using enum TutorialHint::Side;
    const std::vector<Neighbour> neighbours = Neighbours(target);
    const float whole = bubbleSize.x * bubbleSize.y;
    // Costs are in square units. For a bubble of 400 by 100, a full shift adds 200, another side
    // than the wished one 800, and leaving the last choice 1200, as much as covering 60 square
    // units of a pressable control.
    auto costOf = [&](const Choice& choice) {
        const Rect arrow = Arrow(target, choice), bubble = Bubble(target, choice);
        float cost = 100 * Shared(bubble, target) + 5 * Shared(bubble, arrow);
        for (const auto& [area, weight] : neighbours)
            cost += weight * (Shared(bubble, area) + Shared(arrow, area));
        cost += whole * 0.005f * std::abs(choice.shift);
        if (choice.side != wished) cost += whole * 0.02f;
        if (last && choice != *last) cost += whole * 0.03f;
        return cost;
    };
    Choice best = {wished, 0};
    float least = costOf(best);
    for (TutorialHint::Side side : {Above, Below, Left, Right}) {
        // Steps of 0.25 are exact in a float, so the loop reaches 0 and 1, and a kept choice
        // compares equal to its candidate.
        for (float shift = -1; shift <= 1; shift += 0.25f) {
            const float cost = costOf({side, shift});
            if (cost < least) best = {side, shift}, least = cost;
        }
    }
    return best;
}

} // namespace Tutorials
