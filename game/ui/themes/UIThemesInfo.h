#pragma once

#include "game/common/catalogues/Catalogue.h"
#include "game/ui/themes/UIThemeConfigNode.h"

namespace Lotmark::Themes {

// The catalogue of themes.
class UIThemesInfo : public Catalogue<UIThemesInfo, UIThemeConfigNode> {
    DESCRIBED(UIThemesInfo)
};

} // namespace Lotmark::Themes
