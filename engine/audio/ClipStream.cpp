/*
 * Decodes a clip in half-second pieces on pool threads, one request at a time. Ask fixes the next
 * range and moves `from` past it at once; TakePiece hands over the finished piece and asks again
 * until a clip without looping runs out. The decoder is opened by the first piece that needs it
 * and needs no lock, because the next piece is asked for only when the last is done.
 */
#include "engine/audio/ClipStream.h"

#include "engine/base/Background.h"

namespace engine {

namespace {

constexpr double pieceSeconds = 0.5;
constexpr std::size_t fadedValues = 400; // a few milliseconds

// To begin in the middle of a wave would click.
void FadeIn(std::span<float> values) {
    for (std::size_t i = 0; i < std::min(fadedValues, values.size()); ++i)
        values[i] *= float(i) / fadedValues;
}

} // namespace

ClipStream::ClipStream(const Playback& playback) : playback(playback) {
    Ask(playback.from > 0);
}

// A file that can no longer be read plays on as silence.
void ClipStream::TakePiece(const std::function<void(std::span<const float>)>& use) {
    // Call only after HasPiece: an unfinished answer has not succeeded either and would be passed
    // over as silence.
    if (coming->Succeeded()) {
        use(coming->Value());
    } else {
        use(std::vector<float>(std::size_t(comingCount) * playback.clip->Format().channels));
    }
    coming.reset();
    // Ask stops at the clip's end, so a loop wraps to exactly 0 here.
    if (playback.loops) playback.from %= playback.clip->Samples();
    if (playback.from < playback.clip->Samples()) Ask(false);
}

void ClipStream::Ask(bool fadesIn) {
    const AudioFormat& format = playback.clip->Format();
    int count = std::min(int(std::ceil(format.rate * pieceSeconds)), format.length - playback.from);
    bool isBackwards = playback.isBackwards;
    // Backwards, a clip of 100 samples with `from` 0 and `count` 30 is read from 70, the next
    // piece from 40.
    int first = isBackwards ? format.length - playback.from - count : playback.from;
    playback.from += count;
    comingCount = count;
    coming = InBackground([=, decoder = decoder, file = playback.clip->file] {
        if (!*decoder) *decoder = AudioDecoder::Open(file);
        std::vector<float> values = (*decoder)->Read(first, count);
        if (isBackwards) Reverse(values, (*decoder)->Format().channels);
        if (fadesIn) FadeIn(values);
        return values;
    });
}

} // namespace engine
