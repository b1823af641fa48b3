#pragma once

#include "game/ui/spare/ThemedTextRoles.h"

namespace Lotmark::Themes {

// Gives a plain text element the size, font and colour of the theme, also while `changeTheme` is off.
class LotmarkText : public ThemedTextRoles {
    DESCRIBED(LotmarkText)

public:
    void OnCreated() override;
    void SetTheme(std::string_view themeId) override;

    engine::Handle<engine::TextElement> text; // none: that of its object
};

} // namespace Lotmark::Themes
