#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Rect.h"
#include "engine/ui/GuiStyle.h"

#include <string>
#include <string_view>

namespace PM {

// Small rules that many partners and the testers' screens share.
class PMUtils {
public:
    // Dates in the preferences, as texts like "12/31/2025 23:59:59".
    static void KestroveSetDate(std::string_view key, engine::DateTime date);
    static engine::DateTime KestroveGetDate(std::string_view key, engine::DateTime otherwise);

    static bool IsHDScreen(); // its shorter side has more than 768 pixels
    static bool IsLandscape();
    // Whole pixels for a share of the screen.
    static int GetPixelWidth(float portion);
    static int GetPixelHeight(float portion);
    static int GetVerticalScrollbarThumbOptimalHeight();
    // Counts from the upper left, from a whole pixel on unless told otherwise.
    static engine::Rect MakeRect(float x, float y, float width, float height, bool noRoundToInt = false);

    // Looks of immediate controls: copies of a style with the testers' font size and broken lines.
    static engine::GuiStyle CreateStyle(engine::GuiStyle base);
    static engine::GuiStyle CreateStyle(engine::GuiStyle base, int fontSize, bool wordWrap = true);
    static engine::GuiStyle CreateStyle(engine::GuiStyle base, const engine::Color& textColor);
    static engine::GuiStyle CreateStyle(engine::GuiStyle base, const engine::Color& textColor,
                                        engine::TextAlignment alignment);
    static engine::GuiStyle CreateStyle(engine::GuiStyle base, const engine::Color& background,
                                        const engine::Color& textColor, engine::TextAlignment alignment);
    static engine::GuiStyle CreateStyle(engine::GuiStyle base, const engine::Color& background, float opacity,
                                        const engine::Color& textColor, int fontSize);
    // With letters small enough for the text to find room in an area without breaking a word in two.
    static engine::GuiStyle Fitted(engine::GuiStyle style, std::string_view text, engine::Vector2 area);
    static engine::GuiStyle CreateBackgroundBoxStyle(const engine::Color& color, float opacity);
    static engine::GuiStyle CreateVerticalScrollbarStyle(float widthRatio); // of the screen's width

    // Breaks the beginnings of web addresses, so that nothing in a log becomes a link.
    static std::string ChangeLinkPrefixes(std::string_view text);
};

} // namespace PM
