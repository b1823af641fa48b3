#pragma once

#include "engine/ui/TextElement.h"
#include "game/ui/spare/IThemable.h"
#include "game/ui/themes/UIThemeInfo.h"

namespace Lotmark::Themes {

// Base of the components that theme a text: the roles that it plays.
class ThemedTextRoles : public engine::Component, public IThemable {
    DESCRIBED(ThemedTextRoles)

public:
    ThemeFontColorVar colorTypeEnum = ThemeFontColorVar::BRIGHT1;
    ThemeFontSize fontSizeEnum = ThemeFontSize::WINDOWTITLE;
    ThemeFontPriority typeEnum = ThemeFontPriority::MAIN;

protected:
    void ApplyFontAndColor(const ThemeFontInfo& fonts, engine::TextElement& element) const;
};

} // namespace Lotmark::Themes
