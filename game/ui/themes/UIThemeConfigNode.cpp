/*
 * Finds the theme that applies, and the fonts, colours and sprites in it. The lookups that take a
 * theme id besides GetTheme go through GetThemeOrActive, and answer with nothing when it finds no
 * theme. The configuration comes from UIThemesInfo and may be absent, so it is tested before it is
 * used.
 */
#include "game/ui/themes/UIThemeConfigNode.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "game/ui/themes/UIThemesInfo.h"

namespace Lotmark::Themes {

using namespace engine;
using Nembrio::Log;

DESCRIBE(UIThemeConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
    c.FIELD(setThemeFromSmartProperty).FIELD(themeSmartPropertyKey).FIELD(defaultFontSize);
    c.FIELD(defaultColor).FIELD(defaultFontColor).FIELD(defaultFont).FIELD(changeTheme);
}

bool UIThemeConfigNode::ShouldChangeTheme() {
    // Without a configuration the answer is false.
    return UIThemesInfo::Config() && UIThemesInfo::Config()->changeTheme;
}

Ref<UIThemeInfo> UIThemeConfigNode::GetActiveTheme() {
    constexpr const char* playersTheme = "Custom";
    const Ref<UIThemeConfigNode>& config = UIThemesInfo::Config();
    if (!config) return nullptr;
    // With a key set, each call also stores this name in the player's property, before a theme is
    // chosen.
    if (!config->themeSmartPropertyKey.empty())
        Core::Data()->GetProperty<std::string>(config->themeSmartPropertyKey)->SetValue(playersTheme);
    if (config->setThemeFromSmartProperty) return GetTheme(playersTheme);
    // The first theme marked active wins, in the order of the items.
    for (const Ref<UIThemeInfo>& theme : UIThemesInfo::GetAllItems()) {
        if (theme->isActive) return theme;
    }
    return nullptr;
}

Ref<UIThemeInfo> UIThemeConfigNode::GetTheme(std::string_view themeId) {
    return UIThemesInfo::Config() ? UIThemesInfo::GetItem(themeId) : nullptr;
}

Ref<UIThemeInfo> UIThemeConfigNode::GetThemeOrActive(std::string_view themeId) {
    return themeId.empty() ? GetActiveTheme() : GetTheme(themeId);
}

const ThemeFontInfo* UIThemeConfigNode::GetThemeFontInfo(std::string_view themeId) {
    Ref<UIThemeInfo> theme = GetThemeOrActive(themeId);
    // The pointer leads into the theme and holds no reference to it, so it is good only while
    // something else keeps the theme alive.
    return theme ? &theme->fontInfo : nullptr;
}

std::optional<engine::Color> UIThemeConfigNode::GetThemeColor(ThemeColorType colorType,
                                                              std::string_view themeId) {
    Ref<UIThemeInfo> theme = GetThemeOrActive(themeId);
    // The optional keeps a missing theme apart from every real colour.
    return theme ? std::optional(theme->colorInfo.GetColor(colorType)) : std::nullopt;
}

const SpriteImageConfig* UIThemeConfigNode::GetSpriteImageConfig(std::string_view imageId,
                                                                 std::string_view themeId) {
    Ref<UIThemeInfo> theme = GetThemeOrActive(themeId);
    if (!theme) return nullptr;
    // If an id occurs twice, the first entry counts.
    auto found = std::ranges::find(theme->spriteImages, imageId, &SpriteImageConfig::id);
    if (found != theme->spriteImages.end()) return &*found;
    Log::InfoFormat("UIThemeConfigNode.GetThemedSprite; no sprite config with id: {0}, returning null",
                    imageId);
    return nullptr;
}

Ref<Sprite> UIThemeConfigNode::GetThemedSprite(std::string_view imageId, std::string_view themeId) {
    // An entry whose path loads nothing is returned as it comes, without the log line below; that
    // one is for a missing theme or entry.
    if (const SpriteImageConfig* entry = GetSpriteImageConfig(imageId, themeId))
        return resources.Load<Sprite>(entry->imageAssetPath);
    Log::InfoFormat("UIThemeCOnfigNode.GetThemedSprite; no sprite with id: {0}, returning null", imageId);
    return nullptr;
}

} // namespace Lotmark::Themes
