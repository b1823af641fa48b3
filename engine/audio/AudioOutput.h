#pragma once

#include <vector>

namespace engine {

// Where the sound goes. At first that is the sound card, or silence for a program without window.
class AudioOutput {
public:
    enum class Kind {
        Card,    // while there is none, all goes on in silence, and it is tried again every few seconds
        Silence, // follows the engine's clock
        Capture, // the same, and keeps the mix for a test
    };
    static constexpr int CaptureRate = 44100; // samples per second

    static void Use(Kind kind);
    static bool HasCard(); // one is open and plays
    // What was captured since the last call, left and right in turn.
    static std::vector<float> TakeCaptured();
};

} // namespace engine
