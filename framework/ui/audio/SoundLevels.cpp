/*
 * Keeps one channel for the master, one temporary one, one for each sound type and one for each
 * tag that has been asked for. A change in any of them ends in OnChanged, which works out the
 * volumes of the type groups again and then raises Changed. Factor multiplies levels, fades and
 * gain into the number that a sound's own volume is scaled by.
 */
#include "framework/ui/audio/SoundLevels.h"

#include "framework/ui/audio/AudioProperties.h"

namespace Nembrio::Audio {

using namespace engine;

namespace {

using AudioProperties::GetPersistent;

constexpr float nearSilence = 0.05f; // where the fade-out of a type or a tag ends

} // namespace

DESCRIBE(SoundLevels) {}

SoundLevels::SoundLevels(const AudioConfigNode& config)
    : longestStepInFrames(config.maximumFadeStepInFrames) {
    // A silence of 0 lets the master and the temporary channel fade all the way down, unlike types
    // and tags, which stop at nearSilence.
    master = Open(GetPersistent(config.masterVolumeConfigurationKey, config.defaultMasterVolume),
                  GetPersistent("AudioCoreMute", false), 0);
    temporary = Open(Make<SmartProperty<float>>(1.0f), Make<SmartProperty<bool>>(false), 0);
    auto openType = [&](SoundType type, const std::string& volumeKey, const std::string& muteKey) {
        types[IndexOf(type)].channel = Open(GetPersistent(volumeKey, config.DefaultVolume(type)),
                                            GetPersistent(muteKey, false), nearSilence);
    };
    openType(SoundType::Sfx, config.sfxVolumeConfigurationKey, "AudioCoreSfxMute");
    openType(SoundType::Music, config.musicVolumeConfigurationKey, "AudioCoreMusicMute");
    openType(SoundType::Voice, config.voiceVolumeConfigurationKey, "AudioCoreVoiceMute");
    // OnChanged reads the master, the temporary and all type channels, so it is first called when
    // the last of them is open.
    OnChanged();
}

void SoundLevels::Close() {
    master->Close();
    temporary->Close();
    for (const TypeEntry& type : types) type.channel->Close();
    for (const auto& [tag, channel] : tags) channel->Close();
    EndLife();
}

SoundChannel& SoundLevels::Of(const std::string& tag) {
    // A tag asked for the first time gets an empty entry here, which is then filled. The tag
    // "boss" is saved under "AudioTagProperty_boss_Volume" and "AudioTagProperty_boss_Mute".
    Ref<SoundChannel>& channel = tags[tag];
    if (!channel) {
        channel = Open(GetPersistent("AudioTagProperty_" + tag + "_Volume", 1.0f),
                       GetPersistent("AudioTagProperty_" + tag + "_Mute", false), nearSilence);
    }
    return *channel;
}

void SoundLevels::SetGain(float gain, SoundType type) {
    types[IndexOf(type)].gain = Clamp01(gain);
    OnChanged();
}

float SoundLevels::Factor(SoundType type, Handle<SoundChannel> tag) const {
    const TypeEntry& entry = EntryOf(type);
    float factor = master->Level() * master->Fade() * temporary->Level() * temporary->Fade() *
                   entry.channel->Level() * entry.gain;
    // With a master level of 0.8, a type level of 0.5 and all else at 1, an untagged sound gets
    // 0.4. A tag at level 0.5 while the type's fade is at 0.5 brings that to 0.1.
    return tag ? factor * entry.channel->Fade() * tag->Level() * tag->Fade() : factor;
}

// A number that is no type counts as an effect.
std::size_t SoundLevels::IndexOf(SoundType type) {
    // A negative number turns into a huge one in the cast, so this one comparison catches it too.
    return std::size_t(type) < Types.size() ? std::size_t(type) : 0;
}

Ref<SoundChannel> SoundLevels::Open(Ref<SmartProperty<float>> volume, Ref<SmartProperty<bool>> muted,
                                    float silence) {
    Ref<SoundChannel> channel = Make<SoundChannel>(volume, muted, silence, longestStepInFrames);
    channel->Changed.Add(this, &SoundLevels::OnChanged);
    return channel;
}

void SoundLevels::OnChanged() {
    // The groups are set before Changed is raised, so listeners find them up to date.
    for (SoundType type : Types) GroupOf(type)->volume = Factor(type, nullptr);
    Changed.Raise();
}

} // namespace Nembrio::Audio
