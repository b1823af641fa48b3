#pragma once

#include "engine/base/Event.h"

#include <string>

namespace Nembrio::Advertisements {

enum class VideoPlaybackResult : std::int32_t { Finished = 0, Failed = 1, Canceled = 2 };

// Rewarded videos: `Core::Adverts()->Videos()`. While one runs, the game is blocked and mute.
class IVideos {
public:
    using Callback = engine::Delegate<void(const std::string& key, VideoPlaybackResult result)>;

    virtual ~IVideos() = default;

    // With the key. Each PlaybackWillStart is followed by one of the next three, unless the services stop.
    engine::Event<const std::string&> PlaybackWillStart;
    engine::Event<const std::string&> PlaybackFinished;
    engine::Event<const std::string&> PlaybackFailed;
    engine::Event<const std::string&> PlaybackCancelled;
    engine::Event<const std::string&, bool> AvailabilityChanged;

    // Calls back once, before the event of the result. While another video runs, the callback gets Failed
    // inside the call and no event is raised.
    virtual void Show(const std::string& key, const std::string& placement, Callback callback) = 0;
    void Show(const std::string& key) { Show(key, key, nullptr); }
    void Show(const std::string& key, const std::string& placement) { Show(key, placement, nullptr); }
    void Show(const std::string& key, Callback callback) { Show(key, key, std::move(callback)); }

    virtual void Cache(const std::string& key) = 0;
    virtual bool IsAvailable(const std::string& key) = 0;
};

} // namespace Nembrio::Advertisements
