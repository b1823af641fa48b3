#pragma once

#include "framework/plugins/adverts/AdvertsConfigNode.h"
#include "framework/plugins/adverts/IVideos.h"

namespace Nembrio::Advertisements {

// Runs one rewarded video at a time and tells how it ended.
class Videos : public IVideos {
public:
    // The remote parameter "<VIDEOTYPENAME>_<PARAMETERNAME>", unless it is missing or empty.
    static std::string GetItemConfigParameter(const std::string& videoTypeName,
                                              const std::string& parameterName,
                                              const std::string& defaultValue);

    void Initialize(engine::Ref<AdvertsConfigNode> node);
    void Deinitialize(); // a video that runs is never answered

    void Show(const std::string& key, const std::string& placement, Callback callback) override;
    void Cache(const std::string& key) override;
    bool IsAvailable(const std::string& key) override;

private:
    struct Request {
        VideoConfig video;
        Callback callback;
    };

    const VideoConfig* Find(const std::string& key) const;
    void Refuse(const std::string& key, const Callback& callback);
    void OnEnded(VideoPlaybackResult result, const char* eventName);
    void OnAvailabilityChange(const std::string& variant, bool isAvailable);
    void ShowFailurePopup(VideoPlaybackResult result) const;
    void Tell(const std::string& key, const Callback& callback, VideoPlaybackResult result);

    engine::Ref<AdvertsConfigNode> config;
    std::optional<Request> pending;
    std::vector<engine::Subscription> pluginEvents;
};

} // namespace Nembrio::Advertisements
