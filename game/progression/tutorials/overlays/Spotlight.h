#pragma once

#include "game/progression/tutorials/overlays/TutorialHint.h"

namespace engine {
class CanvasGroup;
class Image;
class RectTransform;
} // namespace engine
namespace Nembrio::UI {
class KeyHint;
class Label;
} // namespace Nembrio::UI

namespace Tutorials {

// Draws a hint: a shining frame round its target, a bouncing arrow, a bubble, and a shade over all else that
// takes the presses of mouse and fingers. Its parts are anchored to the middle of its object.
class Spotlight final : public engine::Component {
    DESCRIBED(Spotlight)

public:
    using Part = engine::Handle<engine::RectTransform>;

    engine::Handle<engine::CanvasGroup> shade; // its four children lie round the target
    Part frame, arrow, bubble;                 // the arrow is drawn pointing down
    engine::Handle<Nembrio::UI::Label> words;
    engine::Handle<Nembrio::UI::KeyHint> key;

    // One of these in each frame.
    void Show(const TutorialHint& hint, const TutorialHint::Controls& controls);
    void BlockAll(); // unseen
    void Clear();

private:
    void Shade(const engine::Rect& hole, float opacity);
    void PointAt(const engine::Rect& target, TutorialHint::Side side);
    void Shine(engine::Handle<engine::Image> image);
    void HideHint();

    engine::Handle<engine::Image> shining;
};

} // namespace Tutorials
