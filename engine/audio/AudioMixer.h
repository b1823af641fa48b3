#pragma once

#include "engine/audio/AudioOutput.h"
#include "engine/audio/Hearing.h"
#include "engine/base/Answer.h"

namespace engine {

class AudioDevice;

// The frame of sound: lends the voices to the sources that matter most, and lets time pass for all.
class AudioMixer {
public:
    static AudioMixer& Get();

    void Add(AudioSource& source); // it begins to play, or goes on
    void TakeVoice(AudioSource& source, float fadeSeconds = 0);
    void RunFrame();

    void Use(AudioOutput::Kind kind);
    bool HasCard() const { return output == AudioOutput::Kind::Card && device; }
    std::vector<float> TakeCaptured() { return std::exchange(captured, {}); }

private:
    // A source whose time runs in this frame.
    struct Sounding {
        AudioSource* source;
        Hearing hearing;
    };

    void SetDevice(std::shared_ptr<AudioDevice> newDevice);
    void WatchCard();
    void Listen(float seconds);
    bool IsVoiceWanted() const;
    void ChooseVoices();
    void Send();
    void MixCapture(double seconds);
    void Advance(double seconds);

    std::optional<AudioOutput::Kind> output;
    std::shared_ptr<AudioDevice> device;
    std::optional<Answer<std::shared_ptr<AudioDevice>>> comingCard;
    std::vector<float> captured;
    double owedSamples = 0; // to the capture: less than one

    std::vector<Handle<AudioSource>> playing;
    std::vector<Sounding> sounding;
    Ears ears;
    int lentVoices = 0;

    // In real time.
    double lastFrame = 0;
    double nextChoice = 0;
    double nextCardTry = 0;
};

} // namespace engine
