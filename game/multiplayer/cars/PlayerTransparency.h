#pragma once

#include "engine/render/Renderer.h"

namespace Lotmark {

// Draws its object and all below it as a ghost, by giving each mesh see-through copies of its materials.
class PlayerTransparency : public engine::Component {
    DESCRIBED(PlayerTransparency)

public:
    engine::Color defaultColorTransparent = {0.2f, 0.2f, 0.2f, 0.2f};

    bool IsTransparent() const { return isTransparent; }
    // It turns solid a moment later, unless `immediately`.
    void SetTransparent(bool transparent, bool immediately = false);

    void OnDestroyed() override { SetTransparency(false); }

private:
    using Materials = std::vector<engine::Ref<engine::Material>>;

    void SetTransparency(bool transparent);
    engine::Ref<engine::Material> GhostOf(const engine::Ref<engine::Material>& solid);

    std::vector<std::pair<engine::Handle<engine::Renderer>, Materials>> solidLooks; // while it is a ghost
    std::unordered_map<engine::Ref<engine::Material>, engine::Ref<engine::Material>> ghosts;
    engine::RunningRoutine delayedReset;
    bool isTransparent = false;
};

} // namespace Lotmark
