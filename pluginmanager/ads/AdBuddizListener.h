#pragma once

#include "engine/scene/Component.h"

namespace PM {

// Has the network keep adverts ready, and shows why it has none.
class AdBuddizListener : public engine::Component {
    DESCRIBED(AdBuddizListener)

public:
    void FailToLoadAd(const std::string& cause);

    void OnCreated() override;
    void OnEnabled() override;
};

} // namespace PM
