#pragma once

// The keywords under which a PNG file carries, as plain text (tEXt chunks before the pixels), how it is used.
// Each may be missing.
namespace engine::pictureextras {

inline constexpr const char* Border = "border"; // "12 12 12 12": what a sprite does not stretch, in pixels
                                                // from the left, bottom, right and top
inline constexpr const char* Pivot = "pivot";   // "0.5 0": of the sprite, 0..1 from its lower left
inline constexpr const char* PixelsPerUnit = "pixelsPerUnit"; // "100"
inline constexpr const char* Wrap = "wrap";                   // "Repeat", "Clamp" or "Mirror"
inline constexpr const char* Filter = "filter";               // "Nearest", "Linear" or "Mipmaps"

} // namespace engine::pictureextras
