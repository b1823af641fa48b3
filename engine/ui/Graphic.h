#pragma once

#include "engine/ui/UiComponent.h"
#include "engine/ui/UiMesh.h"

namespace engine {

enum class FadeClock { Game, Real };

// Base of all that an element draws. It keeps its mesh until something marks it.
class Graphic : public UiComponent, public AnimationTarget {
    DESCRIBED(Graphic)

public:
    engine::Color Color() const { return color; }
    void SetColor(const engine::Color& newColor);

    // Its own material, or the one that all share.
    Ref<engine::Material> Material() const;
    void SetMaterial(Ref<engine::Material> own); // none: the shared one
    virtual Ref<engine::Material> MaterialInUse() const { return Material(); }
    virtual Ref<Texture> MainTexture() const { return nullptr; } // none: white

    // Whether the pointer finds it.
    bool IsHitTarget() const { return isHitTarget; }
    void SetHitTarget(bool isTarget) { isHitTarget = isTarget; }
    // Asked after the rectangle was hit.
    virtual bool IsHit(const Vector2& /*localPoint*/) const { return true; }

    // Fades what is drawn and leaves the colour alone.
    void CrossFadeAlpha(float target, float seconds, FadeClock clock = FadeClock::Real);
    void CrossFadeColor(const engine::Color& target, float seconds, FadeClock clock = FadeClock::Real);
    engine::Color Fade() const { return fade; } // what the colour is multiplied with
    float DrawnAlpha() const { return fade.a; } // what fading has left of it

    // Something it depends on has changed.
    void MarkMesh();
    void MarkMaterial();
    void MarkLayout();
    void MarkAll();
    Event<> meshMarked;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnRectSizeChanged() override;
    void OnAnimationApplied() override { MarkAll(); }

protected:
    // Fills the empty mesh, in its own coordinates and with its colour. The base draws its rectangle.
    virtual void FillMesh(UiMesh& mesh);

private:
    friend class CanvasUpdate;
    friend class CanvasBuilder;

    struct Fading {
        engine::Color from;
        engine::Color to;
        float seconds = 0;
        float passed = 0;
        FadeClock clock = FadeClock::Real;
    };
    void StartFade(Fading next);
    void AdvanceFade();
    void BuildMesh();

    engine::Color color = engine::Color::White();
    Ref<engine::Material> material;
    bool isHitTarget = true;
    bool isMeshMarked = true;
    float builtScale = 0; // of the canvas, when the mesh was filled
    engine::Color fade = engine::Color::White();
    std::optional<Fading> fading;
    UiMesh mesh;
};

// Changes the finished mesh of the graphics on its object. Several work in the order of the components.
class MeshEffect : public UiComponent {
    DESCRIBED(MeshEffect)

public:
    virtual void ChangeMesh(UiMesh& mesh) = 0;
    void MarkMesh(); // after a change of its own values

    void OnEnabled() override { MarkMesh(); }
    void OnDisabled() override { MarkMesh(); }
};

} // namespace engine
