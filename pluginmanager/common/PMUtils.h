#pragma once

#include "engine/base/DateTime.h"
#include "engine/base/Rect.h"

#include <string>
#include <string_view>

namespace PM {

// Small rules that many partners share.
class PMUtils {
public:
    // Dates in the preferences, as texts like "12/31/2025 23:59:59".
    static void KestroveSetDate(std::string_view key, engine::DateTime date);
    static engine::DateTime KestroveGetDate(std::string_view key, engine::DateTime otherwise);

    // Pixels, whole ones, for a share of the screen. Rectangles count from the upper left.
    static int GetPixelWidth(float portion);
    static int GetPixelHeight(float portion);
    static engine::Rect MakeRect(float x, float y, float width, float height);

    // Breaks the beginnings of web addresses, so that nothing in a log becomes a link.
    static std::string ChangeLinkPrefixes(std::string text);
};

} // namespace PM
