/*
 * Applies a theme to an image when it is created and on each SetTheme call. With an id, ApplyEntry
 * takes the sprite and colour from the theme's entry of that id; without one, only the colour of
 * the role is used. Each step that finds nothing leaves the image as it was.
 */
#include "game/ui/spare/LotmarkImage.h"

#include "framework/core/logging/Log.h"
#include "game/ui/themes/UIThemeConfigNode.h"

namespace Lotmark::Themes {

using namespace engine;
using Nembrio::Log;

namespace {

std::string ColorText(const engine::Color& color) {
    return Format("RGBA({0:F3}, {1:F3}, {2:F3}, {3:F3})", color.r, color.g, color.b, color.a);
}

} // namespace

DESCRIBE(IThemable) {}
DESCRIBE(LotmarkImage) {
    c.Base<Component, IThemable>();
    c.FIELD(image).FIELD(id).FIELD(setSpriteToTheme).FIELD(setColorToTheme).FIELD(colorType);
    c.FIELD(ignoreColorType);
}

void LotmarkImage::OnCreated() {
    if (!image) image = Get<Image>();
    // The empty id asks for the active theme.
    SetTheme("");
}

void LotmarkImage::SetTheme(std::string_view themeId) {
    if (!UIThemeConfigNode::ShouldChangeTheme()) return;
    Ref<UIThemeInfo> theme = UIThemeConfigNode::GetThemeOrActive(themeId);
    if (!theme) return;
    if (!id.empty()) return ApplyEntry(*theme);
    if (!ignoreColorType) {
        image->SetColor(theme->colorInfo.GetColor(colorType));
        Log::Info("LotmarkImage.SetTheme; spriteImageConfig.id not initialized, setting ThemeColorType");
    }
    // Also reached after the colour was set, so that case logs both messages.
    Log::Info("LotmarkImage.SetTheme; spriteImageConfig.id not initialized, return");
}

void LotmarkImage::ApplyEntry(const UIThemeInfo& theme) {
    const SpriteImageConfig* entry = UIThemeConfigNode::GetSpriteImageConfig(id, theme.id);
    // A missing entry ends it here: the role's colour is not used in its place.
    if (!entry) return;
    if (setSpriteToTheme) {
        // If the sprite does not load, the old one stays and the colour is still applied.
        if (auto sprite = resources.Load<Sprite>(entry->imageAssetPath)) image->SetSprite(sprite);
    }
    // The entry's colour wins over the role's, and ignoreColorType then has no say.
    if (setColorToTheme) return image->SetColor(entry->color);
    if (ignoreColorType) return;
    engine::Color color = theme.colorInfo.GetColor(colorType);
    image->SetColor(color);
    Log::InfoFormat("LotmarkImage.SetTheme;  setting color to: {0}, result: {1}", ColorText(color),
                    ColorText(image->Color()));
}

} // namespace Lotmark::Themes
