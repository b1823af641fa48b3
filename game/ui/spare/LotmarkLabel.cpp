/*
 * Gives a label the font and colour of a theme, at creation and on each later SetTheme call. If
 * themes are not to change or none is found, the label stays as it is.
 */
#include "game/ui/spare/LotmarkLabel.h"

#include "framework/core/logging/Log.h"
#include "game/ui/themes/UIThemeConfigNode.h"

namespace Lotmark::Themes {

using namespace engine;

DESCRIBE(LotmarkLabel) {
    c.Base<ThemedTextRoles>().FIELD(label);
}

void LotmarkLabel::OnCreated() {
    // Must come before SetTheme, which uses the label without testing it.
    if (!label) label = Get<Nembrio::UI::Label>();
    SetTheme("");
}

void LotmarkLabel::SetTheme(std::string_view themeId) {
    if (!UIThemeConfigNode::ShouldChangeTheme()) return;
    Ref<UIThemeInfo> theme = UIThemeConfigNode::GetThemeOrActive(themeId);
    if (!theme) return;
    ApplyFontAndColor(theme->fontInfo, *label);
    Nembrio::Log::InfoFormat("LotmarkLabel.SetTheme;  setting theme to: {0}", theme->id);
}

} // namespace Lotmark::Themes
