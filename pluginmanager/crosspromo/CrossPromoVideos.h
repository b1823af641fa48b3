#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/crosspromo/PMCrossPromoApplication.h"

namespace PM {

// Has the player of streamed videos load and show those of promoted games: one such component for rewarded
// videos, one for those in place of an interstitial. How a video has ended the player tells the ads managers.
class CrossPromoVideos : public engine::Component {
    DESCRIBED(CrossPromoVideos)

public:
    PromotionKind kind = PromotionKind::Video;

    // One of these follows each call of Cache: with the promoted game's id, or with the variant.
    engine::Event<const std::string&> CacheSuccessEvent;
    engine::Event<const std::string&> CacheFailEvent;

    void Cache(const std::string& location, const std::string& variant);
    bool Load(const std::string& location); // the same without telling anybody
    void Show();                            // the one that was loaded last

    std::string AppId() const { return app ? app->AppId() : ""; }

private:
    std::string PlayersName() const { return kind == PromotionKind::Video ? "video" : "interstitial"; }

    SharedApplication app; // whose video is loaded
};

} // namespace PM
