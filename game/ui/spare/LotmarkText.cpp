/*
 * Themes a plain text element. Creation applies the active theme, and SetTheme can apply another
 * later; both go through the theme lookup and then the shared font and colour step.
 */
#include "game/ui/spare/LotmarkText.h"

#include "framework/core/logging/Log.h"
#include "game/ui/themes/UIThemeConfigNode.h"

namespace Lotmark::Themes {

using namespace engine;

DESCRIBE(LotmarkText) {
    c.Base<ThemedTextRoles>().FIELD(text);
}

void LotmarkText::OnCreated() {
    if (!text) text = Get<TextElement>();
    // An empty id stands for the active theme.
    SetTheme("");
}

void LotmarkText::SetTheme(std::string_view themeId) {
    Ref<UIThemeInfo> theme = UIThemeConfigNode::GetThemeOrActive(themeId);
    // Without a theme the text keeps its look.
    if (!theme) return;
    int size = theme->fontInfo.GetSize(fontSizeEnum);
    text->SetFontSize(size);
    text->SetLargestFontSize(size);
    ApplyFontAndColor(theme->fontInfo, *text);
    Nembrio::Log::InfoFormat("LotmarkText.SetTheme;  setting theme to: {0}", theme->id);
}

} // namespace Lotmark::Themes
