#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::UI {

// Covers the button that buys freedom from adverts while none are shown anyway.
class RemoveAdsButton final : public engine::Component {
    DESCRIBED(RemoveAdsButton)

public:
    engine::Handle<engine::SceneObject> blocker;

    void OnCreated() override;
    void OnEnabled() override { Refresh(); }

private:
    void Refresh();
};

} // namespace Lotmark::UI
