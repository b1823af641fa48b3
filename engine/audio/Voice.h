#pragma once

#include "engine/audio/ClipBuffers.h"
#include "engine/audio/ClipStream.h"
#include "engine/audio/Hearing.h"

namespace engine {

// One channel of the device's mix, lent to a source for as long as that can be heard.
class Voice {
public:
    explicit Voice(ClipBuffers& shared);
    Voice(const Voice&) = delete;
    ~Voice();

    void Begin(Playback playback);
    bool Plays(bool isBackwards, bool loops) const;
    void Shape(const Hearing& hearing); // sends what has changed
    // Hands over the samples that are ready, and starts with the first. False while it waits for a worker.
    bool Feed();
    // The sample of the clip that it has reached; none at the end.
    std::optional<int> Position();

    // Given back, it fades out within so many seconds and is free a moment later.
    void FadeOut(float seconds);
    void Fade(); // each frame
    std::optional<double> FadingSince() const { return fadingSince; }
    bool HasFaded() const;
    bool IsFree() const { return !playback.clip; }
    void Clear();

private:
    static constexpr int pieceCount = 8; // with them a stream outlasts a frame of several seconds

    bool FeedWhole();
    bool FeedStream();
    void DropPlayedPieces();
    ALint Read(ALenum property) const;

    ClipBuffers& shared;
    ALuint source = 0;
    Playback playback; // of a stream, `from` is where the first queued piece begins
    bool hasBegun = false;
    std::optional<Hearing> sent;
    std::optional<double> fadingSince; // real time
    float fadeSeconds = 0;

    std::optional<ClipStream> stream;
    std::array<ALuint, pieceCount> pieces = {}; // a ring
    int firstPiece = 0;
    int queuedPieces = 0;
};

} // namespace engine
