#pragma once

#include "engine/base/Color.h"
#include "engine/base/Quaternion.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// What the player sees of a waypoint, a zone or a bay. Its owner asks for a size, a colour and a visibility,
// and each kind makes of that what suits its picture. Their templates stand in content/Missions/Visuals.
class WaypointVisual : public engine::Component {
    DESCRIBED(WaypointVisual)

public:
    virtual engine::Vector3 Size() const; // metres
    void SetSize(const engine::Vector3& size);
    engine::Vector3 Position() const;
    void SetPosition(const engine::Vector3& position);
    engine::Quaternion Rotation() const;
    void SetRotation(const engine::Quaternion& rotation); // on top of its own

    float Visibility() const { return visibility; }
    void SetVisibility(float value); // held within 0 to 1
    engine::Color Color() const { return color; }
    void SetColor(const engine::Color& value);
    engine::Color DefaultColor() const { return defaultColor; }

    virtual bool IsShown() const;
    virtual void SetShown(bool shown);
    virtual void Deactivate() {} // the player has left its waypoint behind

    void OnCreated() override;

protected:
    virtual engine::Vector3 MeasureBounds() const;
    virtual engine::Vector3 ScaleFor(const engine::Vector3& size) const; // an axis without extent keeps 1
    virtual float Lift() const { return 0.05f; }                         // metres above the place asked for
    virtual void ApplyVisibility() {}
    virtual void ApplyColor() {}

    void AdoptColor(const engine::Color& own); // of its picture, unless the template gives a default

    bool allowColorChanges = true;

private:
    engine::Color defaultColor = engine::Color::Clear();
    engine::Color color = engine::Color::Clear();
    float visibility = 1;
    engine::Vector3 startingBounds;
};

} // namespace Lotmark
