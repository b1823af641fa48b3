#pragma once

#include "engine/base/Color.h"

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace content {

// A picture of RGBA pixels, top row first.
struct Picture {
    Picture(int width, int height)
        : width(width), height(height), pixels(static_cast<size_t>(width) * height, {0, 0, 0, 0}) {}

    engine::Color32& At(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
    const engine::Color32& At(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }
    // Gives clear pixels the colour of what lies beside them, so that smoothing mixes in no dark edges.
    void SpreadColors();
    // Spreads each pixel over its surroundings, about so many pixels far.
    void Blur(float radius);
    // Makes squares of so many pixels, each of the colour in its middle.
    void Coarsen(int side);
    // Lays another picture of the same size over this one, moved to the right and down.
    void Lay(const Picture& above, int right, int down, float alpha);
    // The bytes of a PNG file.
    std::string ToPng() const;

    int width;
    int height;
    std::vector<engine::Color32> pixels;
    std::map<std::string, std::string> uses; // notes for the game, see PictureExtras.h
};

// Throws std::runtime_error when the file cannot be written. Missing folders are made.
void WriteFile(const std::filesystem::path& path, const std::string& bytes);

} // namespace content
