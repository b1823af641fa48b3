/*
 * Plays one clip at a time through one OpenAL source. Begin sets the clip, Shape sends how it is
 * heard, and Feed supplies samples and starts the source: a whole clip uses one shared buffer, a
 * stream a ring of the voice's own. After FadeOut, Fade has to be called until HasFaded, and Clear
 * then frees the voice.
 */
#include "engine/audio/Voice.h"

#include "engine/base/Clock.h"

namespace engine {

namespace {

constexpr float speakerAngle = ToRadians(30); // to the left of straight ahead

// The two channels of a plain stereo sound move towards the side of the pan.
void Pan(ALuint source, float pan) {
    // The left channel comes first. At pan 1 it swings from 30 to -30 degrees and meets the right
    // one; at pan -1 the right one meets it at 30.
    std::array angles = {speakerAngle * (1 - 2 * std::max(pan, 0.0f)),
                         speakerAngle * (-1 - 2 * std::min(pan, 0.0f))};
    alSourcefv(source, AL_STEREO_ANGLES, angles.data());
}

} // namespace

Voice::Voice(ClipBuffers& shared) : shared(shared) {
    alGenSources(1, &source);
    // Places are sent as the listener sees them, so OpenAL must not apply a listener of its own.
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alGenBuffers(pieceCount, pieces.data());
}

Voice::~Voice() {
    // The source goes first, since OpenAL refuses to delete buffers that a source still holds.
    alDeleteSources(1, &source);
    alDeleteBuffers(pieceCount, pieces.data());
}

void Voice::Begin(Playback newPlayback) {
    Clear();
    playback = std::move(newPlayback);
    // The stream has its own copy: there `from` runs ahead with the asking, here it follows what
    // has been played.
    if (playback.clip->IsStreamed()) stream.emplace(playback);
    // A stream loops inside ClipStream. Looping the source would repeat the queue, and no piece
    // would ever count as played.
    alSourcei(source, AL_LOOPING, playback.loops && !stream);
}

bool Voice::Plays(bool isBackwards, bool loops) const {
    return playback.isBackwards == isBackwards && playback.loops == loops;
}

void Voice::Shape(const Hearing& hearing) {
    // Nothing is sent yet after Clear, so the first Shape sends every part.
    auto differs = [&](auto Hearing::*part) { return !sent || *sent.*part != hearing.*part; };
    if (differs(&Hearing::gain)) alSourcef(source, AL_GAIN, hearing.gain);
    // OpenAL takes no negative pitch; the direction lies in the order of the samples.
    if (differs(&Hearing::speed)) alSourcef(source, AL_PITCH, std::abs(hearing.speed));
    if (differs(&Hearing::radius)) alSourcef(source, AL_SOURCE_RADIUS, hearing.radius);
    if (differs(&Hearing::pan)) Pan(source, hearing.pan);
    if (differs(&Hearing::isPositional)) {
        alSourcei(source, AL_SOURCE_SPATIALIZE_SOFT, hearing.isPositional ? AL_TRUE : AL_AUTO_SOFT);
    }
    if (differs(&Hearing::place)) { // the library is right-handed
        alSource3f(source, AL_POSITION, hearing.place.x, hearing.place.y, -hearing.place.z);
    }
    sent = hearing;
}

bool Voice::Feed() {
    return stream ? FeedStream() : FeedWhole();
}

bool Voice::FeedWhole() {
    if (hasBegun) return true;
    std::optional<ALuint> buffer = shared.Of(playback.clip, playback.isBackwards);
    // The clip is not ready yet; the next Feed asks again.
    if (!buffer) return false;
    alSourcei(source, AL_BUFFER, ALint(*buffer));
    alSourcei(source, AL_SAMPLE_OFFSET, playback.from);
    alSourcePlay(source);
    hasBegun = true;
    return true;
}

bool Voice::FeedStream() {
    // Asked first: one that has run dry would start again with the pieces that it has played.
    bool isRunning = Read(AL_SOURCE_STATE) == AL_PLAYING;
    DropPlayedPieces();
    if (!isRunning) alSourceRewind(source); // or new pieces would count as played
    // One piece at most for each call, so a full ring takes several calls.
    if (queuedPieces < pieceCount && stream->HasPiece()) {
        stream->TakePiece([this](std::span<const float> values) {
            // The slot after the last queued one: with `firstPiece` 6 and 3 queued it is (6 + 3) %
            // 8 = 1.
            ALuint& piece = pieces[(firstPiece + queuedPieces++) % pieceCount];
            FillBuffer(piece, values, playback.clip->Format());
            alSourceQueueBuffers(source, 1, &piece);
        });
        if (!isRunning) alSourcePlay(source);
    }
    // True once there is nothing to add for now: the ring is full, or the stream has handed over
    // its last piece.
    return queuedPieces == pieceCount || stream->HasEnded();
}

void Voice::DropPlayedPieces() {
    for (int played = Read(AL_BUFFERS_PROCESSED); played > 0; --played) {
        ALuint piece = 0;
        ALint bytes = 0;
        alSourceUnqueueBuffers(source, 1, &piece);
        // Pieces differ in length, so the buffer is asked: 176400 bytes of stereo floats are 22050
        // samples.
        alGetBufferi(piece, AL_SIZE, &bytes);
        playback.from += bytes / int(sizeof(float) * playback.clip->Format().channels);
        playback.from %= playback.clip->Samples();
        // OpenAL gives buffers back in the order of queueing, so the ring's start moves along with
        // them.
        firstPiece = (firstPiece + 1) % pieceCount;
        --queuedPieces;
    }
}

std::optional<int> Voice::Position() {
    int offset = Read(AL_SAMPLE_OFFSET); // asked first: it falls back to 0 when the voice stops
    bool isRunning = Read(AL_SOURCE_STATE) == AL_PLAYING;
    int sample = playback.from;
    if (stream && isRunning) {
        // The offset counts from the start of the queue, played pieces included, which is where
        // `from` stands.
        sample = (sample + offset) % playback.clip->Samples();
    } else if (stream) {
        // A stopped stream has played all that was queued. If more is to come it has only run dry,
        // and waits where the last piece ended.
        DropPlayedPieces();
        if (stream->HasEnded()) return std::nullopt;
        sample = playback.from;
    } else if (hasBegun) {
        if (!isRunning) return std::nullopt;
        sample = offset;
    }
    // Backwards, sample 0 of the playing order in a clip of 100 is its sample 99.
    return playback.isBackwards ? playback.clip->Samples() - 1 - sample : sample;
}

void Voice::FadeOut(float seconds) {
    fadingSince = Clock::RealTime();
    fadeSeconds = seconds;
    Fade();
}

void Voice::Fade() {
    if (!fadingSince) return;
    const float left = fadeSeconds > 0 ? 1 - float(Clock::RealTime() - *fadingSince) / fadeSeconds : 0;
    // Scales the gain that Shape last sent, so calls do not add up: 0.8 is 0.6 after a quarter of
    // the time.
    alSourcef(source, AL_GAIN, sent ? sent->gain * std::max(left, 0.0f) : 0);
}

bool Voice::HasFaded() const {
    constexpr double mixingSeconds = 0.1; // by then the card has surely mixed the end of the fade
    return fadingSince && Clock::RealTime() - *fadingSince > double(fadeSeconds) + mixingSeconds;
}

void Voice::Clear() {
    // Stopped first, as a playing source does not let go of its buffers. Buffer 0 then empties the
    // whole queue, and the ring may go on from any slot.
    alSourceRewind(source);
    alSourcei(source, AL_BUFFER, 0);
    playback = {};
    hasBegun = false;
    sent.reset();
    fadingSince.reset();
    stream.reset();
    queuedPieces = 0;
}

ALint Voice::Read(ALenum property) const {
    ALint value = 0;
    alGetSourcei(source, property, &value);
    return value;
}

} // namespace engine
