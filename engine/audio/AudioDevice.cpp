/*
 * Wraps an OpenAL device and its context, for the sound card or for rendering into memory. Use
 * makes the context current and has to come before a voice is lent. From then on changes are held
 * back until Commit lets them through together, and Tidy takes back voices that have faded and
 * buffers whose clip is gone.
 */
#include "engine/audio/AudioDevice.h"

#include "engine/base/Clock.h"

#include <dlfcn.h>

namespace engine {

namespace {

constexpr std::size_t mostVoices = 128;  // those that are lent and those that fade out
constexpr std::size_t mixedAtOnce = 256; // samples; a change of gain is spread over as many

void Ignore(const char*, int, const char*, int, const char*, ...) {}

// A machine without a sound card is no fault, but the libraries would say so on the console.
[[maybe_unused]] const bool areLibrariesQuiet = [] {
    setenv("ALSOFT_LOGLEVEL", "0", false);
    // Looked up at run time, since ALSA need not be loaded; the result is then null.
    auto setReport =
        reinterpret_cast<int (*)(decltype(&Ignore))>(dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"));
    if (setReport) setReport(Ignore);
    return true;
}();

std::shared_ptr<AudioDevice> Open(ALCdevice* device, std::vector<ALCint> settings) {
    if (!device) return nullptr;
    settings.insert(settings.end(), {ALC_HRTF_SOFT, ALC_FALSE, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0});
    if (ALCcontext* context = alcCreateContext(device, settings.data())) {
        return std::make_shared<AudioDevice>(device, context);
    }
    alcCloseDevice(device);
    return nullptr;
}

} // namespace

std::shared_ptr<AudioDevice> AudioDevice::OpenCard() {
    return Open(alcOpenDevice(nullptr), {});
}

std::shared_ptr<AudioDevice> AudioDevice::OpenCapture(int rate) {
    return Open(alcLoopbackOpenDeviceSOFT(nullptr),
                {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT,
                 ALC_FREQUENCY, rate});
}

AudioDevice::~AudioDevice() {
    // OpenAL does not delete a buffer that a source still uses, so the voices go first, and both
    // while the context exists.
    voices.clear();
    buffers.reset();
    if (alcGetCurrentContext() == context) alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
}

void AudioDevice::Use() {
    alcMakeContextCurrent(context);
    alDistanceModel(AL_NONE);
    alDopplerFactor(0);
    alDeferUpdatesSOFT();
}

bool AudioDevice::IsConnected() const {
    ALCint isConnected = ALC_FALSE;
    alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
    return isConnected;
}

Voice& AudioDevice::Lend() {
    auto free = std::ranges::find_if(voices, &Voice::IsFree);
    if (free != voices.end()) return *free;
    // A deque leaves its elements in place when it grows at the end, so the pointers that sources
    // hold stay good.
    if (voices.size() < mostVoices) return voices.emplace_back(*buffers);
    // With all 128 in use, the one that began to fade first is cut off. Voices that are not fading
    // count as infinity and so come last; the mixer lends at most 64.
    return *std::ranges::min_element(voices, {}, [](const Voice& voice) {
        return voice.FadingSince().value_or(std::numeric_limits<double>::infinity());
    });
}

void AudioDevice::Commit() {
    for (Voice& voice : voices) voice.Fade();
    alProcessUpdatesSOFT();
    alDeferUpdatesSOFT();
}

void AudioDevice::Tidy() {
    for (Voice& voice : voices) {
        if (voice.HasFaded()) voice.Clear();
    }
    buffers->DropUnused();
}

void AudioDevice::Mix(std::span<float> into) {
    // 735 samples are rendered as 256, 256 and 223.
    for (std::size_t done = 0; done < into.size(); done += 2 * mixedAtOnce) {
        alcRenderSamplesSOFT(device, &into[done], ALCsizei(std::min(mixedAtOnce, (into.size() - done) / 2)));
    }
}

} // namespace engine
