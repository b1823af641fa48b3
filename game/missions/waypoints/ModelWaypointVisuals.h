#pragma once

#include "game/world/triggers/WaypointVisual.h"

namespace engine {
class ParticleSystem;
class Renderer;
} // namespace engine

namespace Lotmark {

// Base of the marks whose renderers keep the colours of their own materials, and fade from these.
class TintedWaypointVisual : public WaypointVisual {
    DESCRIBED(TintedWaypointVisual)

public:
    std::vector<engine::Handle<engine::Renderer>> renderers; // empty: all below it
    std::string materialColorPorperty;                       // empty: the usual one of its kind

    void OnCreated() override;

protected:
    virtual const char* UsualColorProperty() const { return "_TintColor"; }
    void ApplyVisibility() override { Tint(std::nullopt); }
    void ApplyColor() override { Tint(Color()); }

private:
    void Tint(const std::optional<engine::Color>& hue);

    std::vector<engine::Color> defaultColors; // one for each renderer
};

// A glowing column, of skinned meshes.
class ParticleWaypointVisualColumn final : public TintedWaypointVisual {
    DESCRIBED(ParticleWaypointVisualColumn)

public:
    engine::Vector3 Size() const override { return WaypointVisual::Size() * 0.895f; }

private:
    engine::Vector3 MeasureBounds() const override;
    float Lift() const override { return 0; }
};

// A floating letter, far smaller than its waypoint.
class ParticleWaypointVisualLetter final : public TintedWaypointVisual {
    DESCRIBED(ParticleWaypointVisualLetter)

    const char* UsualColorProperty() const override { return "_Color"; }
    engine::Vector3 ScaleFor(const engine::Vector3& size) const override;
    float Lift() const override { return 0; }
};

// Any model. It fades, but takes no colour.
class FBXWaypointVisual final : public TintedWaypointVisual {
    DESCRIBED(FBXWaypointVisual)

    void ApplyColor() override {}
};

// A flag of skinned meshes, which is there or not.
class FlagWaypointVisual final : public WaypointVisual {
    DESCRIBED(FlagWaypointVisual)

    engine::Vector3 MeasureBounds() const override;
};

// A ring of particles of one size. Pure green ends it with an effect, and `waitingColor` starts it again.
class ParticleWaypointVisualCircle final : public WaypointVisual {
    DESCRIBED(ParticleWaypointVisualCircle)

public:
    static constexpr engine::Color waitingColor = {1, 0.92f, 0.016f, 1};

    std::vector<engine::Handle<engine::ParticleSystem>> particles; // the ring, then the effect

    engine::Vector3 Size() const override { return engine::Vector3::One(); }

    void OnEnabled() override { ShowDone(false); }

private:
    engine::Vector3 ScaleFor(const engine::Vector3&) const override { return engine::Vector3::One(); }
    float Lift() const override { return 0; }
    void ApplyColor() override;
    void ShowDone(bool isDone);
};

} // namespace Lotmark
