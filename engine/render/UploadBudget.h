#pragma once

#include <chrono>

namespace engine {

// The time that new meshes and textures may take of one frame, so that a town that streams in never makes it
// stutter. The others come in the next frames.
class UploadBudget {
public:
    static void BeginFrame() { used = {}; }
    static bool IsOver() { return used > std::chrono::milliseconds(2); }

    // Counts the time from here to the end of the block.
    class Use {
    public:
        ~Use() { used += std::chrono::steady_clock::now() - start; }

    private:
        std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
    };

private:
    inline static std::chrono::steady_clock::duration used = {};
};

} // namespace engine
