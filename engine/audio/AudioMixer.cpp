/*
 * Runs once a frame for all playing sources. Listen drops those that have ended and works out how
 * the others are heard, ChooseVoices shares out at most 64 voices of the device, Send shapes and
 * feeds them, and Advance moves the sources' positions. A source without a voice goes on by the
 * clock, so that it can get one later at the right place. The list of sounding sources is built
 * anew in each frame, and lentVoices has to match the number of sources that hold a voice.
 */
#include "engine/audio/AudioMixer.h"

#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Background.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"

namespace engine {

namespace {

using enum AudioOutput::Kind;

constexpr int voiceCount = 64;
constexpr double secondsBetweenChoices = 0.1;
constexpr double secondsBetweenCardTries = 5;
constexpr float softestHeard = 1e-4f;
constexpr float holdersBonus = 1.1f; // or two sounds that are about as loud would take turns

// After everything that moves objects, and before the picture waits for the display.
[[maybe_unused]] const bool isInFrame = [] {
    Frame::Add(
        Frame::Drawing, -100, [] { AudioMixer::Get().RunFrame(); }, true);
    return true;
}();

bool IsHeld(const AudioSource& source) {
    if (AudioListener::IsPaused() && !source.ignoresListenerPause) return true;
    // An application pause holds even the sources that ignore the listener's pause.
    return source.Pitch() == 0 || application.IsPaused();
}

bool CanBeHeard(const Hearing& hearing) {
    return hearing.gain > softestHeard;
}

} // namespace

AudioMixer& AudioMixer::Get() {
    // Never deleted, so a source that stops while the program exits still finds it.
    static AudioMixer& mixer = *new AudioMixer;
    return mixer;
}

void AudioMixer::Add(AudioSource& source) {
    nextChoice = 0;
    source.motion = {};
    // A source that is stopped and played again within one frame is still in the list and must not
    // enter it twice.
    if (!std::exchange(source.isListed, true)) playing.push_back(&source);
}

void AudioMixer::TakeVoice(AudioSource& source, float fadeSeconds) {
    if (!source.voice) return;
    std::exchange(source.voice, nullptr)->FadeOut(fadeSeconds);
    --lentVoices;
}

void AudioMixer::RunFrame() {
    double now = Clock::RealTime();
    double seconds = now - std::exchange(lastFrame, now);
    if (!output) Use(application.isHeadless ? Silence : Card);
    if (output == Card) WatchCard();
    Listen(float(seconds));
    if (device) {
        if (now >= nextChoice || IsVoiceWanted()) ChooseVoices();
        Send();
    }
    if (output == Capture) MixCapture(seconds);
    Advance(seconds);
}

void AudioMixer::Use(AudioOutput::Kind kind) {
    output = kind;
    comingCard.reset();
    nextCardTry = 0;
    SetDevice(kind == Capture ? AudioDevice::OpenCapture(AudioOutput::CaptureRate) : nullptr);
}

void AudioMixer::SetDevice(std::shared_ptr<AudioDevice> newDevice) {
    // The voices belong to the old device, which the assignment below may destroy, so no source
    // may keep a pointer to one. Positions stay, and the next choice goes on from there.
    for (const Handle<AudioSource>& source : playing) {
        if (source) TakeVoice(*source);
    }
    device = std::move(newDevice);
    if (device) device->Use();
}

void AudioMixer::WatchCard() {
    if (device && !device->IsConnected()) SetDevice(nullptr);
    if (comingCard && comingCard->IsDone()) {
        SetDevice(std::exchange(comingCard, std::nullopt)->Value());
        // Set after success and failure alike: when no card is found at 12 s, the next try comes
        // at 17 s.
        nextCardTry = Clock::RealTime() + secondsBetweenCardTries;
    }
    if (!device && !comingCard && Clock::RealTime() >= nextCardTry) {
        comingCard = InBackground(AudioDevice::OpenCard);
    }
}

void AudioMixer::Listen(float seconds) {
    if (Handle<AudioListener> listener = AudioListener::Current()) {
        ears.place = listener->Transform().Position();
        ears.fromWorld = listener->Transform().Rotation().Inverse();
        ears.isMirrored = AudioListener::IsMirrored();
    }
    ears.motion.MoveTo(ears.place, seconds);

    std::erase_if(playing, [](const Handle<AudioSource>& source) {
        if (source) source->isListed = source->IsPlaying();
        return !source || !source->isListed;
    });
    sounding.clear();
    for (const Handle<AudioSource>& handle : playing) {
        AudioSource& source = *handle;
        // A voice is begun for one direction and one way of looping, so a change needs another. If
        // the source can be heard it gets one in this same frame, since a voice has just become
        // spare.
        if (source.voice && !source.voice->Plays(source.Pitch() < 0, source.Loop())) TakeVoice(source);
        if (IsHeld(source)) {
            TakeVoice(source);
            source.motion = {};
        } else if (source.spatialBlend > 0) {
            Vector3 place = source.Transform().Position();
            source.motion.MoveTo(place, seconds);
            sounding.push_back({&source, HearPositional(source, place, source.motion.Velocity(), ears)});
        } else {
            sounding.push_back({&source, HearPlain(source)});
        }
    }
}

// A sound that becomes audible need not wait for the next choice while there are voices to spare.
bool AudioMixer::IsVoiceWanted() const {
    return lentVoices < voiceCount && std::ranges::any_of(sounding, [](const Sounding& one) {
               return !one.source->voice && CanBeHeard(one.hearing);
           });
}

void AudioMixer::ChooseVoices() {
    nextChoice = Clock::RealTime() + secondsBetweenChoices;
    device->Tidy();
    auto chosenEnd = std::ranges::partition(sounding, CanBeHeard, &Sounding::hearing).begin();
    if (chosenEnd - sounding.begin() > voiceCount) {
        // The lowest rank wins: priority 0 at gain 0.01 goes before priority 128 at gain 1. At
        // equal priority a holder at 0.50 counts as 0.55 and keeps its voice against a newcomer at
        // 0.52.
        auto rank = [](const Sounding& one) {
            return std::pair(one.source->priority,
                             -one.hearing.gain * (one.source->voice ? holdersBonus : 1));
        };
        std::ranges::nth_element(sounding.begin(), sounding.begin() + voiceCount, chosenEnd, {}, rank);
        chosenEnd = sounding.begin() + voiceCount;
    }
    // Taking comes before lending, so that lentVoices does not pass 64.
    for (const Sounding& other : std::span(chosenEnd, sounding.end())) TakeVoice(*other.source);
    for (const Sounding& chosen : std::span(sounding.begin(), chosenEnd)) {
        AudioSource& source = *chosen.source;
        if (source.voice) continue;
        bool isBackwards = source.Pitch() < 0;
        int sample = source.TimeInSamples();
        // A backwards voice counts from the end: in a clip of 1000 samples, sample 250 is its 749.
        int from = isBackwards ? source.clip->Samples() - 1 - sample : sample;
        source.voice = &device->Lend();
        source.voice->Begin({source.clip, from, isBackwards, source.Loop()});
        ++lentVoices;
    }
}

// A capture waits for the workers, so that a test repeats exactly.
void AudioMixer::Send() {
    for (const auto& [source, hearing] : sounding) {
        if (!source->voice) continue;
        source->voice->Shape(hearing);
        while (!source->voice->Feed() && output == Capture) std::this_thread::yield();
    }
    // Needed even when nothing sounds, as Commit also moves on the fades of voices already taken
    // back.
    device->Commit();
}

void AudioMixer::MixCapture(double seconds) {
    owedSamples += seconds * AudioOutput::CaptureRate;
    // At 64 frames a second each frame owes 689.0625 samples. Seven frames give 689, the eighth
    // gives 690 and leaves -0.5, so the rounding does not add up.
    auto count = std::size_t(std::max(0.0, owedSamples + 0.5));
    owedSamples -= double(count);
    captured.resize(captured.size() + 2 * count);
    device->Mix(std::span(captured).last(2 * count));
}

void AudioMixer::Advance(double seconds) {
    for (const auto& [source, hearing] : sounding) {
        if (!source->voice) {
            source->Advance(seconds * hearing.speed * source->clip->Format().rate);
            continue;
        }
        // While a source has a voice, the voice's own place counts and not the clock.
        std::optional<int> sample = source->voice->Position();
        if (sample) {
            source->position = *sample;
        } else if (device->IsConnected()) { // a card that is pulled out stops its voices too
            source->Stop();
        }
    }
}

} // namespace engine
