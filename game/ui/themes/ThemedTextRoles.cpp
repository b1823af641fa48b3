/*
 * Holds the step that theming components share: the roles pick a font and a colour from a theme's
 * font info.
 */
#include "game/ui/themes/ThemedTextRoles.h"

namespace Lotmark::Themes {

DESCRIBE(ThemedTextRoles) {
    c.Base<engine::Component, IThemable>().FIELD(colorTypeEnum).FIELD(fontSizeEnum).FIELD(typeEnum);
}

void ThemedTextRoles::ApplyFontAndColor(const ThemeFontInfo& fonts, engine::TextElement& element) const {
    // A missing font is skipped, so the element keeps the one it has.
    if (engine::Ref<engine::Font> font = fonts.GetThemeFont(typeEnum)) element.SetFont(font);
    element.SetColor(fonts.GetColorVariation(colorTypeEnum));
}

} // namespace Lotmark::Themes
