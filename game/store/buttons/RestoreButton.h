#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::UI {

// Asks the platform for what the player has bought before. From its first press until it is disabled, it
// shows the outcome of every restore.
class RestoreButton final : public engine::Component {
    DESCRIBED(RestoreButton)

public:
    void RestorePurchase();
    bool ListenForRestore() const { return !listening.empty(); }

    void OnDisabled() override { listening.clear(); }

private:
    void SubscribeForRestore();

    std::vector<engine::Subscription> listening;
};

} // namespace Lotmark::UI
