#pragma once

#include <chrono>
#include <utility>

namespace engine {

// The time that new meshes and textures may take of one frame, so that a town that streams in never makes it
// stutter. The others come in the next frames.
class UploadBudget {
public:
    static void BeginFrame() {
        used = {};
        isLifted = std::exchange(isLiftedNext, false);
    }
    static bool IsOver() { return !isLifted && used > std::chrono::milliseconds(2); }
    // The next picture shows everything, however long that takes.
    static void LiftOnce() { isLiftedNext = true; }
    static bool IsLifted() { return isLifted; }

    // Counts the time from here to the end of the block.
    class Use {
    public:
        ~Use() { used += std::chrono::steady_clock::now() - start; }

    private:
        std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
    };

private:
    inline static std::chrono::steady_clock::duration used = {};
    inline static bool isLifted = false;
    inline static bool isLiftedNext = false;
};

} // namespace engine
