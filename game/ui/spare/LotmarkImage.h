#pragma once

#include "engine/ui/Image.h"
#include "game/ui/spare/IThemable.h"
#include "game/ui/themes/UIThemeInfo.h"

namespace Lotmark::Themes {

// Gives an image the picture and colour of the theme.
class LotmarkImage : public engine::Component, public IThemable {
    DESCRIBED(LotmarkImage)

public:
    void OnCreated() override;
    void SetTheme(std::string_view themeId) override;

    engine::Handle<engine::Image> image; // none: that of its object
    std::string id;                      // of its entry among the theme's sprites
    bool setSpriteToTheme = false;
    bool setColorToTheme = false; // the entry's colour, not that of a role
    ThemeColorType colorType = ThemeColorType::MAIN;
    bool ignoreColorType = false;

private:
    void ApplyEntry(const UIThemeInfo& theme);
};

} // namespace Lotmark::Themes
