#pragma once

#include "engine/render/Sprite.h"
#include "game/common/catalogues/ItemsConfigNode.h"
#include "game/ui/themes/UIThemeInfo.h"

namespace Lotmark::Themes {

// The themes, and which of them is active.
class UIThemeConfigNode : public ItemsConfigNode<UIThemeInfo> {
    DESCRIBED(UIThemeConfigNode)

public:
    static constexpr const char* configKey = "lotmark_UIThemeConfig";
    std::string Key() const override { return configKey; }

    static bool ShouldChangeTheme();

    // All of these answer none without such a theme or entry.
    static engine::Ref<UIThemeInfo> GetActiveTheme();
    static engine::Ref<UIThemeInfo> GetTheme(std::string_view themeId);
    // From here on an empty id means the active theme.
    static engine::Ref<UIThemeInfo> GetThemeOrActive(std::string_view themeId);
    static const ThemeFontInfo* GetThemeFontInfo(std::string_view themeId = "");
    static std::optional<engine::Color> GetThemeColor(ThemeColorType colorType,
                                                      std::string_view themeId = "");
    static const SpriteImageConfig* GetSpriteImageConfig(std::string_view imageId,
                                                         std::string_view themeId = "");
    static engine::Ref<engine::Sprite> GetThemedSprite(std::string_view imageId,
                                                       std::string_view themeId = "");

    bool setThemeFromSmartProperty = false; // the player's data names the active theme
    std::string themeSmartPropertyKey;
    // For roles that a theme does not list.
    int defaultFontSize = 0;
    engine::Color defaultColor;
    engine::Color defaultFontColor;
    std::string defaultFont;
    bool changeTheme = false; // else images and labels keep their designed look
};

} // namespace Lotmark::Themes
