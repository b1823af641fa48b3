#pragma once

#include "engine/render/Overrides.h"
#include "engine/scene/Component.h"

namespace engine {
class Renderer;
}

namespace Lotmark {

namespace Customization {
class CarSettings;
}

// Paints renderers through their overrides, so that their materials stay shared.
class SetMaterialPropertyBlock : public engine::Component {
    DESCRIBED(SetMaterialPropertyBlock)

public:
    // Empty: those of its own object, or else those below it.
    std::vector<engine::Handle<engine::Renderer>> meshRenderers;

    virtual void SetPropertyBlock() = 0; // writes its values into the block
    virtual void SetProfile(const Customization::CarSettings& profile) = 0;
    virtual void SetColor(const engine::Color&) {}
    virtual void SetDecal(engine::Ref<engine::Texture>) {}
    virtual void ApplyPropertyBlock();

    engine::Overrides& PropertyBlock();
    void ApplyToRenderers();
    void UpdatePropertyBlock() { ApplyPropertyBlock(); }
    void ClearPropertyBlock();

private:
    std::optional<engine::Overrides> block;
};

} // namespace Lotmark
