#pragma once

#include "engine/text/Font.h"
#include "game/common/catalogues/Item.h"
#include "game/common/catalogues/SpriteImageConfig.h"

namespace Lotmark::Themes {

enum class ThemeColorType { MAIN = 0, DETAIL = 1 };
enum class ThemeFontSize {
    WINDOWTITLE = 0,
    PANELTITLE = 1,
    BUTTONLABEL = 2,
    LARGE = 3,
    MEDIUM = 4,
    SMALL = 5
};
enum class ThemeFontColorVar { BRIGHT1 = 0, BRIGHT2 = 1, DARK1 = 2, DARK2 = 3 };
enum class ThemeFontPriority { MAIN = 0, SECONDARY = 1 };

// What a theme has for one role.
template <class Key, class Value>
struct ThemePair {
    Key key = {};
    Value val = {};
};
struct ThemeColorPair : ThemePair<ThemeColorType, engine::Color> {};
struct ThemeFontColorVariationPair : ThemePair<ThemeFontColorVar, engine::Color> {};
struct ThemeFontSizePair : ThemePair<ThemeFontSize, int> {};
struct ThemeFontPriorityPair : ThemePair<ThemeFontPriority, std::string> {}; // the path of a font

// The colours of a theme's images. For a role that it lacks, the configuration's default counts.
struct ThemeColorInfo {
    engine::Color GetColor(ThemeColorType key) const;

    std::vector<ThemeColorPair> colors;
};

// The same for its texts.
struct ThemeFontInfo {
    int GetSize(ThemeFontSize key) const;
    engine::Color GetColorVariation(ThemeFontColorVar key) const;
    engine::Ref<engine::Font> GetThemeFont(ThemeFontPriority key) const; // none when the path leads nowhere

    std::vector<ThemeFontSizePair> sizes;
    std::vector<ThemeFontColorVariationPair> colorVariations;
    std::vector<ThemeFontPriorityPair> priorities;
};

// One look of all screens.
class UIThemeInfo : public Item {
    DESCRIBED(UIThemeInfo)

public:
    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return displayName; }

    std::string id;
    std::string displayName;
    bool isActive = false;
    ThemeColorInfo colorInfo;
    ThemeFontInfo fontInfo;
    std::vector<SpriteImageConfig> spriteImages;
};

} // namespace Lotmark::Themes
