#pragma once

#include "engine/base/Matrix4.h"

#include <array>
#include <vector>

namespace engine {

// A list of vectors that shaders read by number: the data of instances, of bones. Filled anew for each
// picture.
class GpuData {
public:
    std::vector<Vector4> vectors;
    std::uint32_t number = 0; // of the picture

    void BeginPicture() {
        vectors.clear();
        number++;
    }

    std::uint32_t End() const { return std::uint32_t(vectors.size()); }
    // The upper three rows; the fourth is always 0, 0, 0, 1.
    void AddPose(const Matrix4& m) {
        for (int row = 0; row < 3; row++) vectors.push_back({m(row, 0), m(row, 1), m(row, 2), m(row, 3)});
    }
    void Upload(int textureUnit);

private:
    struct Buffer {
        std::uint32_t name = 0;
        std::uint32_t texture = 0;
        std::size_t size = 0; // in vectors
    };
    std::array<Buffer, 4> buffers; // on the graphics card; the pictures take them in turn
};

} // namespace engine
