#pragma once

#include "engine/base/Rect.h"
#include "engine/render/Texture.h"

namespace engine {

// Large textures that the small pictures of the user interface share, glyphs too, so that one call draws many
// of them. A picture never moves.
class PictureAtlas {
public:
    static constexpr int pageSize = 2048; // pixels

    struct Place {
        int page = -1; // -1: it has no place
        Rect area;     // in 0..1 of the page
    };

    // Pixels from the bottom up. The picture's edge goes on around it, or it stands alone on clear ground.
    static Place Add(int width, int height, std::span<const Color32> pixels, bool spreadsEdge);
    // A copy of a whole texture, made when it is first asked for or has changed. None when it is too large,
    // repeats, or is drawn by a camera.
    static Place Find(const Texture& texture);
    // Reads the pixels of those that were never drawn, on all workers at once: a window that opens needs
    // many.
    static void ReadTogether(std::span<const Ref<Texture>> textures);

    static Ref<Texture> Page(int index);
    // Begins anew when too much has gathered, such as letters of sizes that no longer show. Whoever keeps
    // places looks at the generation and asks again.
    static void RenewIfFull();
    static int Generation();
};

} // namespace engine
