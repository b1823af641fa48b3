#pragma once

#include "framework/ui/audio/AudioConfigNode.h"
#include "framework/ui/audio/SoundChannel.h"

namespace Nembrio::Audio {

// All volumes and mutes, and what they make of a sound together.
class SoundLevels final : public engine::Described {
    DESCRIBED(SoundLevels)

public:
    static constexpr std::array Types = {SoundType::Sfx, SoundType::Music, SoundType::Voice};

    explicit SoundLevels(const AudioConfigNode& config);
    void Close();

    engine::Event<> Changed;

    SoundChannel& Master() const { return *master; }
    SoundChannel& Temporary() const { return *temporary; } // not saved
    SoundChannel& Of(SoundType type) const { return *EntryOf(type).channel; }
    SoundChannel& Of(const std::string& tag);
    const engine::Ref<engine::AudioGroup>& GroupOf(SoundType type) const { return EntryOf(type).group; }
    void SetGain(float gain, SoundType type);

    // The factor for a sound's own volume. The fade of a type reaches only sounds that have a tag.
    float Factor(SoundType type, engine::Handle<SoundChannel> tag) const;

private:
    struct TypeEntry {
        engine::Ref<SoundChannel> channel;
        float gain = 1;
        engine::Ref<engine::AudioGroup> group = engine::Make<engine::AudioGroup>();
    };

    static std::size_t IndexOf(SoundType type);
    const TypeEntry& EntryOf(SoundType type) const { return types[IndexOf(type)]; }
    engine::Ref<SoundChannel> Open(engine::Ref<SmartProperty<float>> volume,
                                   engine::Ref<SmartProperty<bool>> muted, float silence);
    void OnChanged();

    int longestStepInFrames;
    engine::Ref<SoundChannel> master;
    engine::Ref<SoundChannel> temporary;
    std::array<TypeEntry, Types.size()> types;
    std::unordered_map<std::string, engine::Ref<SoundChannel>> tags;
};

} // namespace Nembrio::Audio
