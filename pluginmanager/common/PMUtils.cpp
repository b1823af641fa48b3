/*
 * Offers helpers that keep no state: dates stored as text in the preferences, sizes worked out
 * from the screen, and styles for immediate controls. Styles are copied, changed and returned, so
 * the skin they start from stays as it was. The screen is read at each call, so a size kept by the
 * caller is out of date once the screen turns.
 */
#include "pluginmanager/common/PMUtils.h"

#include "engine/base/Text.h"
#include "engine/device/Preferences.h"
#include "engine/render/Screen.h"
#include "engine/ui/Gui.h"
#include "pluginmanager/common/DeviceInfo.h"

namespace PM {

using namespace engine;

void PMUtils::KestroveSetDate(std::string_view key, DateTime date) {
    preferences.SetText(key, ToText(date));
}

// Text that can't be read as a date gives otherwise, without any sign to the caller.
DateTime PMUtils::KestroveGetDate(std::string_view key, DateTime otherwise) {
    return ParseDateTime(preferences.GetText(key)).value_or(otherwise);
}

bool PMUtils::IsHDScreen() {
    // The shorter side gives the same answer however the device is held: 1280 by 720 is not HD.
    return std::min(Screen::Width(), Screen::Height()) > 768;
}

bool PMUtils::IsLandscape() {
    return Screen::Width() > Screen::Height();
}

int PMUtils::GetPixelWidth(float portion) {
    return int(float(Screen::Width()) * portion);
}

int PMUtils::GetPixelHeight(float portion) {
    return int(float(Screen::Height()) * portion);
}

// The share is larger in landscape because the height is the shorter side there: 1920 by 1080
// gives 97, and 1080 by 1920 gives 115, both with the fraction cut off.
int PMUtils::GetVerticalScrollbarThumbOptimalHeight() {
    return GetPixelHeight(IsLandscape() ? 0.09f : 0.06f);
}

Rect PMUtils::MakeRect(float x, float y, float width, float height, bool noRoundToInt) {
    Vector2 screen{float(Screen::Width()), float(Screen::Height())};
    Rect rect{screen.x * x, screen.y * y, screen.x * width, screen.y * height};
    if (noRoundToInt) return rect;
    // Only the corner is cut to whole pixels: 123.4 becomes 123 as a position but stays 123.4 as a
    // width.
    return {std::trunc(rect.x), std::trunc(rect.y), rect.width, rect.height};
}

GuiStyle PMUtils::CreateStyle(GuiStyle base) {
    return CreateStyle(std::move(base), DeviceInfo::GetFontSizeForGUI());
}

GuiStyle PMUtils::CreateStyle(GuiStyle base, int fontSize, bool wordWrap) {
    base.fontSize = fontSize;
    base.wordWrap = wordWrap;
    return base;
}

// Builds on the shortest form, so the base's font size and word wrap are replaced too, not just
// the colour.
GuiStyle PMUtils::CreateStyle(GuiStyle base, const Color& textColor) {
    GuiStyle style = CreateStyle(std::move(base));
    style.textColor = textColor;
    return style;
}

GuiStyle PMUtils::CreateStyle(GuiStyle base, const Color& textColor, TextAlignment alignment) {
    GuiStyle style = CreateStyle(std::move(base), textColor);
    style.alignment = alignment;
    return style;
}

GuiStyle PMUtils::CreateStyle(GuiStyle base, const Color& background, const Color& textColor,
                              TextAlignment alignment) {
    GuiStyle style = CreateStyle(std::move(base), textColor, alignment);
    // The colour's own alpha is dropped; a background that lets things through needs the form with
    // an opacity.
    style.background = background.WithAlpha(1);
    return style;
}

GuiStyle PMUtils::CreateStyle(GuiStyle base, const Color& background, float opacity, const Color& textColor,
                              int fontSize) {
    GuiStyle style = CreateStyle(std::move(base), fontSize);
    style.background = background.WithAlpha(opacity);
    style.textColor = textColor;
    return style;
}

// Shrinks the letters pixel by pixel until the text fits the height and no word wraps. It stops at
// the smallest size even if the text is still too big, and a style that starts below that size is
// left as it is.
GuiStyle PMUtils::Fitted(GuiStyle style, std::string_view text, Vector2 area) {
    constexpr int smallest = 9;                // pixels
    constexpr const char* mayBreak = "\u200B"; // is not seen
    // A line may break at the invisible character, so the pieces around it are measured as
    // separate words.
    std::vector<std::string> words = SplitAtAny(Replace(text, mayBreak, " "), " \n");
    // Holds the style by reference, so each pass measures with the size being tried.
    auto height = [&](std::string_view part) { return Gui::TextHeight(part, style, area.x); };
    // A word that had to wrap is taller than a single letter, which stands for one line.
    auto isInOneLine = [&](const std::string& word) { return height(word) <= height("I"); };
    // Left at 0, the size would keep the loop below from ever running.
    if (style.fontSize == 0) style.fontSize = Gui::Skin().fontSize;
    while (style.fontSize > smallest && (height(text) > area.y || !std::ranges::all_of(words, isInOneLine)))
        --style.fontSize;
    return style;
}

GuiStyle PMUtils::CreateBackgroundBoxStyle(const Color& color, float opacity) {
    GuiStyle style = Gui::Skin().box;
    style.background = color.WithAlpha(opacity);
    return style;
}

GuiStyle PMUtils::CreateVerticalScrollbarStyle(float widthRatio) {
    GuiStyle style = Gui::Skin().verticalScrollbar;
    style.fixedWidth = float(Screen::Width()) * widthRatio;
    return style;
}

// Matches inside longer words too: "https" becomes "htpts" and "sftp" becomes "sfpt".
std::string PMUtils::ChangeLinkPrefixes(std::string_view text) {
    return Replace(Replace(Replace(text, "http", "htpt"), "ftp", "fpt"), "www", "wuwu");
}

} // namespace PM
