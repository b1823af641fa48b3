#pragma once

#include "engine/render/Material.h"
#include "engine/render/Overrides.h"
#include "engine/scene/SceneObject.h"

#include <memory>

namespace Nembrio::Effects::Internal {

// Colour and opacity of an object, whatever draws it.
class RenderInfo {
public:
    virtual ~RenderInfo() = default;

    // For its canvas group, else its graphic, else its renderer; none without any of these.
    static std::unique_ptr<RenderInfo> Of(const engine::SceneObject& object);

    virtual engine::Color Color() const = 0;
    virtual void SetColor(const engine::Color& color) = 0;
    virtual float Alpha() const = 0;
    virtual void SetAlpha(float alpha) = 0;

    // Only renderers have shader values of their own; the others answer with an error.
    virtual bool SupportsPropertyBlock() const { return false; }
    virtual void SetMaterialPropertyBlock(const engine::Overrides& values) = 0;
    virtual engine::Overrides GetMaterialPropertyBlock() const = 0;
    virtual engine::Ref<engine::Material> GetRenderingMaterial() const = 0;

    virtual void Disable() = 0;
    virtual void Enable() = 0;
};

} // namespace Nembrio::Effects::Internal
