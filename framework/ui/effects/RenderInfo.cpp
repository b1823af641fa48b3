#include "framework/ui/effects/RenderInfo.h"

#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::Effects::Internal {

using namespace engine;

namespace {

class CanvasGroupRenderInfo final : public RenderInfo {
public:
    explicit CanvasGroupRenderInfo(Handle<CanvasGroup> group) : renderer(group) {}

    engine::Color Color() const override { return engine::Color::White(); }
    void SetColor(const engine::Color& color) override {
        Log::ErrorFormat("Can't set color {0} for Canvas Group",
                         TextOfValue(ClassOf<engine::Color>(), &color));
    }
    float Alpha() const override { return renderer->Opacity(); }
    void SetAlpha(float alpha) override { renderer->SetOpacity(alpha); }

    void SetMaterialPropertyBlock(const Overrides&) override { RefuseBlock(); }
    Overrides GetMaterialPropertyBlock() const override {
        RefuseBlock();
        return {};
    }
    Ref<Material> GetRenderingMaterial() const override {
        Log::Error("Canvas Group does not support material sharing!");
        return Make<Material>();
    }

    void Disable() override { Log::Warning("Could not disable renderer of CanvasGroup"); }
    void Enable() override { Log::Warning("Could not enable renderer of CanvasGroup"); }

private:
    static void RefuseBlock() {
        Log::Error("CanvasGroup does not support batched rendering with property blocks");
    }

    Handle<CanvasGroup> renderer;
};

class GraphicRenderInfo final : public RenderInfo {
public:
    explicit GraphicRenderInfo(Handle<Graphic> graphic) : renderer(graphic) {}

    engine::Color Color() const override { return renderer->Color(); }
    void SetColor(const engine::Color& color) override { renderer->SetColor(color); }
    float Alpha() const override { return Color().a; }
    void SetAlpha(float alpha) override { SetColor(Color().WithAlpha(alpha)); }

    void SetMaterialPropertyBlock(const Overrides&) override { RefuseBlock(); }
    Overrides GetMaterialPropertyBlock() const override {
        RefuseBlock();
        return {};
    }
    Ref<Material> GetRenderingMaterial() const override { return renderer->MaterialInUse(); }

    void Disable() override { renderer->SetEnabled(false); }
    void Enable() override { renderer->SetEnabled(true); }

private:
    static void RefuseBlock() {
        LogError("Ui renderers does not support batched rendering with property blocks");
    }

    Handle<Graphic> renderer;
};

// Writes to the renderer's overrides, so that others with the same material keep their look.
class RendererRenderInfo final : public RenderInfo {
public:
    explicit RendererRenderInfo(Handle<Renderer> drawn)
        : renderer(drawn), propertyBlock(drawn->Overrides()) {}

    engine::Color Color() const override { return renderer->SharedMaterial()->GetColor(colorPropertyId); }
    void SetColor(const engine::Color& color) override {
        propertyBlock.Set(colorPropertyId, color);
        renderer->SetOverrides(propertyBlock);
    }
    float Alpha() const override { return propertyBlock.GetFloat(alphaPropertyId); }
    void SetAlpha(float alpha) override {
        propertyBlock.Set(alphaPropertyId, alpha);
        renderer->SetOverrides(propertyBlock);
    }

    bool SupportsPropertyBlock() const override { return true; }
    void SetMaterialPropertyBlock(const Overrides& values) override { renderer->SetOverrides(values); }
    Overrides GetMaterialPropertyBlock() const override { return propertyBlock; }
    Ref<Material> GetRenderingMaterial() const override { return renderer->OwnMaterial(); }

    void Disable() override { renderer->SetEnabled(false); }
    void Enable() override { renderer->SetEnabled(true); }

private:
    Handle<Renderer> renderer;
    Overrides propertyBlock;
    PropertyId alphaPropertyId = PropertyId::Of("_Alpha");
    PropertyId colorPropertyId = PropertyId::Of("_Color");
};

} // namespace

std::unique_ptr<RenderInfo> RenderInfo::Of(const SceneObject& object) {
    if (auto group = object.Get<CanvasGroup>()) return std::make_unique<CanvasGroupRenderInfo>(group);
    if (auto graphic = object.Get<Graphic>()) return std::make_unique<GraphicRenderInfo>(graphic);
    if (auto renderer = object.Get<Renderer>()) return std::make_unique<RendererRenderInfo>(renderer);
    return nullptr;
}

} // namespace Nembrio::Effects::Internal
