#pragma once

#include <cstdint>

namespace engine {

// Where a camera draws.
struct DrawTarget {
    std::uint32_t frameBuffer = 0;
    int width = 0;
    int height = 0;
    int samples = 1;
};

// Copies of the picture drawn so far, for what looks through it or fades into it.
class PictureCopies {
public:
    void TakeColor(const DrawTarget& target);
    void TakeDepth(const DrawTarget& target);
    bool HasDepth() const { return depth.texture != 0; }

private:
    struct Copy {
        std::uint32_t texture = 0;
        std::uint32_t frameBuffer = 0;
        int width = 0;
        int height = 0;
    };
    void Take(Copy& copy, const DrawTarget& target, bool isDepth);

    Copy color;
    Copy depth;
};

} // namespace engine
