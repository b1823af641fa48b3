#pragma once

#include "engine/base/Rect.h"
#include "game/progression/tutorials/overlays/TutorialHint.h"

namespace engine {
class RectTransform;
}

namespace Tutorials {

// Where arrow and bubble of a hint stand beside its target: on the side that the hint wishes, unless they
// would cover more of the other controls, texts and pictures there than elsewhere.
class HintPlace {
public:
    HintPlace(const engine::RectTransform& screen, engine::Vector2 arrowSize, engine::Vector2 bubbleSize)
        : screen(screen), arrowSize(arrowSize), bubbleSize(bubbleSize) {}

    const engine::SceneObject* dialog = nullptr; // all but this one is dark; none: all windows are seen
    bool areOthersLocked = false;                // the other controls can't be pressed anyway

    struct Choice {
        TutorialHint::Side side = TutorialHint::Side::Below;
        float shift = 0; // of the bubble along that side: -1 to 1, and the arrow still points out of it

        bool operator==(const Choice&) const = default;
    };

    // The last choice is kept until another one is clearly better.
    Choice Choose(const engine::Rect& target, TutorialHint::Side wished, std::optional<Choice> last) const;

    static engine::Vector2 Outwards(TutorialHint::Side side);
    engine::Rect Arrow(const engine::Rect& target, const Choice& choice) const;
    engine::Rect Bubble(const engine::Rect& target, const Choice& choice) const;

private:
    struct Neighbour {
        engine::Rect area;
        float weight = 1;
    };
    std::vector<Neighbour> Neighbours(const engine::Rect& target) const;

    const engine::RectTransform& screen; // what it calculates in, with the origin in its middle
    engine::Vector2 arrowSize, bubbleSize;
};

} // namespace Tutorials
