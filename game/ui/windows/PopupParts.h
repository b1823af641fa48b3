#pragma once

#include "engine/scene/SceneObject.h"
#include "game/ui/windows/UIPopupConfigNode.h"

namespace engine {
class Image;
}

// What the popup window and popup messages fill in alike.
namespace Lotmark::PopupParts {

// Each child of the group is a button. Those that the popup has no label for are switched off.
void FillButtons(const engine::SceneObject& buttonGroup, const std::vector<UIPopupButton>& buttons);
void FillPicture(engine::Image& picture, bool isShown, std::string_view path, const engine::Color& tint);

} // namespace Lotmark::PopupParts
