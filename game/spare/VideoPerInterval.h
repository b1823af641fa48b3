#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Shows a video after every so many levels, the first included.
class VideoPerInterval final : public engine::Component {
    DESCRIBED(VideoPerInterval)

public:
    std::string remoteParameterKey; // of the interval; 0 is never
    std::string videoKey;

    void TryShowAfterLevelLoaded();
    void OnStarted() override;

private:
    void Show();

    int interval = 3;
    int counter = 0;
    engine::Subscription loading;
};

} // namespace Lotmark
