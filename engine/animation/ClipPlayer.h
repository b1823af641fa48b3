#pragma once

#include "engine/animation/Clip.h"

#include <memory>

namespace engine {

class Pose;
struct BoundClip;

// A clip on a player, with its own time and speed.
struct PlayedClip {
    std::string name;
    Ref<Clip> clip;
    float time = 0; // seconds
    float speed = 1;
    std::optional<ClipWrap> wrap = {}; // in place of the clip's own
};

// Plays clips on its object and all below, one after the other.
class ClipPlayer final : public Component {
    DESCRIBED(ClipPlayer)

public:
    // By the clip's name; without one the default clip. False for an unknown name.
    bool Play(std::string_view name = {});
    void Queue(std::string_view name); // when the present one has ended
    void Stop();                       // also empties the queue; the pose stays
    void Stop(std::string_view name);
    void Rewind();
    bool IsPlaying() const { return playing >= 0; }
    bool IsPlaying(std::string_view name) const;

    // Of the clip that plays, or else of the default one.
    float Time() const;
    void SetTime(float seconds);
    void SetNormalizedTime(float share);
    void SetSpeed(float speed);
    void SetWrap(ClipWrap wrap);

    // Applies the pose at once.
    void Sample();

    void Add(Ref<Clip> clip, std::string_view name = {});
    PlayedClip* Find(std::string_view name); // none when unknown
    std::span<const PlayedClip> Clips() const { return played; }

    std::vector<Ref<Clip>> clips;
    Ref<Clip> defaultClip;
    bool playsWhenActivated = true;
    bool usesRealTime = false;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class AnimationStep;

    void Advance(float seconds);
    void Collect();
    PlayedClip* Current();
    const PlayedClip* Current() const;

    std::vector<PlayedClip> played;
    std::vector<std::string> queue;
    int playing = -1;
    std::shared_ptr<Pose> pose;
    std::vector<BoundClip> bound; // one for each played clip, made at first use
};

} // namespace engine
