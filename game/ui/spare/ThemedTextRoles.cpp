/*
 * Turns the roles of a text into a theme's font and colour, for the components that derive from
 * it.
 */
#include "game/ui/spare/ThemedTextRoles.h"

namespace Lotmark::Themes {

using namespace engine;

DESCRIBE(ThemedTextRoles) {
    c.Base<Component, IThemable>().FIELD(colorTypeEnum).FIELD(fontSizeEnum).FIELD(typeEnum);
}

void ThemedTextRoles::ApplyFontAndColor(const ThemeFontInfo& fonts, TextElement& element) const {
    // Without a font for the role the element keeps its own; the colour is set either way.
    if (Ref<engine::Font> font = fonts.GetThemeFont(typeEnum)) element.SetFont(font);
    element.SetColor(fonts.GetColorVariation(colorTypeEnum));
}

} // namespace Lotmark::Themes
