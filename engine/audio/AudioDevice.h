#pragma once

#include "engine/audio/Voice.h"

namespace engine {

// What mixes the voices: into the sound card, or into memory. Only one is in use at a time.
class AudioDevice {
public:
    // The default card, or none. May take long; for any thread.
    static std::shared_ptr<AudioDevice> OpenCard();
    static std::shared_ptr<AudioDevice> OpenCapture(int rate);

    AudioDevice(ALCdevice* device, ALCcontext* context) : device(device), context(context) {}
    AudioDevice(const AudioDevice&) = delete;
    ~AudioDevice();

    void Use(); // on the main thread, before all that follows
    bool IsConnected() const;

    Voice& Lend();
    void Commit();                   // all changes since the last time take effect together
    void Tidy();                     // frees the voices that have faded out, and the clips that are gone
    void Mix(std::span<float> into); // of a capture: its next samples, left and right in turn

private:
    ALCdevice* device;
    ALCcontext* context;
    std::optional<ClipBuffers> buffers{std::in_place};
    std::deque<Voice> voices;
};

} // namespace engine
