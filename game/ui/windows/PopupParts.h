#pragma once

#include "engine/scene/SceneObject.h"
#include "game/ui/windows/UIPopupConfigNode.h"

namespace engine {
class Image;
}

// What the popup window and popup messages fill in alike.
namespace Lotmark::PopupParts {

using Buttons = std::vector<engine::Handle<engine::SceneObject>>;

Buttons ButtonsOf(const engine::SceneObject& buttonGroup); // its children
// Those that the popup has no label for are switched off. The one of the back key stands before the others,
// as in every window.
void FillButtons(const Buttons& buttons, const std::vector<UIPopupButton>& labels);
void FillPicture(engine::Image& picture, bool isShown, std::string_view path, const engine::Color& tint);

} // namespace Lotmark::PopupParts
