#pragma once

#include "game/progression/tutorials/overlays/HintPlace.h"
#include "game/progression/tutorials/overlays/PaleControls.h"

namespace engine {
class Image;
class RectTransform;
} // namespace engine
namespace Nembrio::UI {
class KeyHint;
class Label;
} // namespace Nembrio::UI

namespace Tutorials {

class PointerFence;

// Draws a hint: a shining frame round its target, a bouncing arrow and a bubble. While it blocks, other
// controls are pale and take no press. Its parts are anchored to the middle of its object.
class Spotlight final : public engine::Component {
    DESCRIBED(Spotlight)

public:
    using Part = engine::Handle<engine::RectTransform>;

    engine::Handle<PointerFence> fence;
    Part frame, arrow, bubble; // the arrow is drawn pointing down
    engine::Handle<Nembrio::UI::Label> words;
    engine::Handle<Nembrio::UI::KeyHint> key;

    // One of these in each frame.
    void Show(const TutorialHint& hint, const TutorialHint::Controls& controls,
              const TutorialHint::Controls& alsoUsable);
    void BlockAll(); // unseen
    void Clear();

private:
    void PointAt(const TutorialHint& hint, const engine::Rect& target);
    void Shine(engine::Handle<engine::Image> image);
    void HideHint();

    PaleControls others;
    engine::Handle<engine::Image> shining;
    engine::Handle<const TutorialHint> placed; // the hint that has the place
    std::optional<HintPlace::Choice> place;
};

} // namespace Tutorials
