/*
 * Looks up what a theme has for a role, and describes the theme types by their fields. The four
 * getters share one search through a list of pairs; they differ in the list, in the default for a
 * missing role and, for fonts, in loading the path that was found. The defaults are in the theme
 * configuration, which must be there once a role is missing.
 */
#include "game/ui/themes/UIThemeInfo.h"

#include "game/ui/themes/UIThemesInfo.h"

namespace Lotmark::Themes {

using namespace engine;

namespace {

// The member pointer names the default, so one search serves colours, sizes and paths.
template <class Pair, class Value>
Value ValueOr(const std::vector<Pair>& pairs, decltype(Pair::key) key, Value UIThemeConfigNode::*fallback) {
    auto found = std::ranges::find(pairs, key, &Pair::key);
    // If sizes lists only LARGE with 40, LARGE gives 40 and SMALL gives defaultFontSize.
    return found != pairs.end() ? found->val : (*UIThemesInfo::Config()).*fallback;
}

} // namespace

DESCRIBE(ThemeColorType) {
    c.VALUE(MAIN).VALUE(DETAIL);
}
DESCRIBE(ThemeFontSize) {
    c.VALUE(WINDOWTITLE).VALUE(PANELTITLE).VALUE(BUTTONLABEL).VALUE(LARGE).VALUE(MEDIUM).VALUE(SMALL);
}
DESCRIBE(ThemeFontColorVar) {
    c.VALUE(BRIGHT1).VALUE(BRIGHT2).VALUE(DARK1).VALUE(DARK2);
}
DESCRIBE(ThemeFontPriority) {
    c.VALUE(MAIN).VALUE(SECONDARY);
}
// The members come from the ThemePair template, which is named as no base here, so each pair type
// lists them itself.
DESCRIBE(ThemeColorPair) {
    c.FIELD(key).FIELD(val);
}
DESCRIBE(ThemeFontColorVariationPair) {
    c.FIELD(key).FIELD(val);
}
DESCRIBE(ThemeFontSizePair) {
    c.FIELD(key).FIELD(val);
}
DESCRIBE(ThemeFontPriorityPair) {
    c.FIELD(key).FIELD(val);
}
DESCRIBE(ThemeColorInfo) {
    c.FIELD(colors);
}
DESCRIBE(ThemeFontInfo) {
    c.FIELD(sizes).FIELD(colorVariations).FIELD(priorities);
}
DESCRIBE(UIThemeInfo) {
    c.Base<Item>();
    c.FIELD(id).FIELD(displayName).FIELD(isActive).FIELD(colorInfo).FIELD(fontInfo).FIELD(spriteImages);
}

engine::Color ThemeColorInfo::GetColor(ThemeColorType key) const {
    return ValueOr(colors, key, &UIThemeConfigNode::defaultColor);
}

int ThemeFontInfo::GetSize(ThemeFontSize key) const {
    return ValueOr(sizes, key, &UIThemeConfigNode::defaultFontSize);
}

engine::Color ThemeFontInfo::GetColorVariation(ThemeFontColorVar key) const {
    return ValueOr(colorVariations, key, &UIThemeConfigNode::defaultFontColor);
}

Ref<engine::Font> ThemeFontInfo::GetThemeFont(ThemeFontPriority key) const {
    // The search gives a path, the theme's or the default one, and the font is asked for at each
    // call.
    return resources.Load<engine::Font>(ValueOr(priorities, key, &UIThemeConfigNode::defaultFont));
}

} // namespace Lotmark::Themes
