#pragma once

#include "engine/audio/AudioDecoder.h"
#include "engine/audio/Playback.h"

namespace engine {

// A long clip in the order of playing, piece by piece. A worker is always one piece ahead.
class ClipStream {
public:
    explicit ClipStream(const Playback& playback);

    bool HasEnded() const { return !coming; }
    bool HasPiece() const { return coming && coming->IsDone(); }
    // Hands the piece that is ready to `use`, and asks for the next.
    void TakePiece(const std::function<void(std::span<const float>)>& use);

private:
    void Ask(bool fadesIn);

    Playback playback; // `from` is the next sample to ask for
    std::shared_ptr<std::unique_ptr<AudioDecoder>> decoder =
        std::make_shared<std::unique_ptr<AudioDecoder>>();
    std::optional<Answer<std::vector<float>>> coming;
    int comingCount = 0;
};

} // namespace engine
