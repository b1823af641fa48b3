#pragma once

#include "engine/base/Matrix4.h"
#include "engine/base/Rect.h"

#include <cstdint>
#include <vector>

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

    // The depth is copied only where somebody will look at it: the whole takes a processor 2 ms.
    void BeginPicture(const Matrix4& viewProjection);
    void WantDepth(const Matrix4& box); // a cube of edge 1 in the world, placed and stretched
    void WantAllDepth();
    void TakeDepth(const DrawTarget& target);

private:
    struct Copy {
        std::uint32_t texture = 0;
        std::uint32_t frameBuffer = 0;
        int width = 0;
        int height = 0;
    };
    void Take(Copy& copy, const DrawTarget& target, bool isDepth, const Rect& part);

    Copy color;
    Copy depth;
    Matrix4 toPicture;
    std::vector<Rect> wanted; // parts of the picture, from -1 to 1
};

} // namespace engine
