#pragma once

#include "engine/ui/Selectable.h"

// What a person makes out on the screen. Places are pixels from the lower left.
namespace Lotmark::Sight {

engine::Rect AreaOf(const engine::RectTransform& element);
engine::Vector2 CentreOf(const engine::RectTransform& element);
engine::Rect WholeScreen();

// Active on a canvas and not faded out, though a list may have scrolled it away.
bool IsShown(const engine::SceneObject& object);
// Shown, with its middle on the screen and inside all masks.
bool IsInView(const engine::RectTransform& element);
// What takes a press on the middle of the control in its place; none when it gets the press itself.
std::optional<std::string> CoverOf(const engine::Selectable& control);

// What the text on this object says, in logical order and unbroken; empty when it has none.
std::string TextOf(const engine::SceneObject& object);
// Whether its text holds these words, or is that of this key.
bool Says(const engine::SceneObject& object, std::string_view wordsOrKey);

engine::Handle<engine::Selectable> Selected();
// For each control that arrows lead to from this one, the first step of the shortest way there.
std::map<const engine::Selectable*, engine::MoveDirection> WaysFrom(engine::Selectable& start);
// The binding that does the same as a press on the control; empty when there is none.
std::string ShortcutOf(const engine::Selectable& control);

// The windows, controls and texts that are shown, one to a line.
std::string Tree();

} // namespace Lotmark::Sight
