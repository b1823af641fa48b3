#pragma once

#include "framework/ui/localization/Label.h"
#include "game/ui/spare/ThemedTextRoles.h"

namespace Lotmark::Themes {

// Gives a label the font and colour of the theme. It keeps its own size.
class LotmarkLabel : public ThemedTextRoles {
    DESCRIBED(LotmarkLabel)

public:
    void OnCreated() override;
    void SetTheme(std::string_view themeId) override;

    engine::Handle<Nembrio::UI::Label> label; // none: that of its object
};

} // namespace Lotmark::Themes
