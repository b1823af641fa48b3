#pragma once

#include "game/common/rendering/SetMaterialPropertyBlock.h"
#include "game/garage/customizing/CarSettings.h"

namespace engine {
class MeshHolder;
}

namespace Lotmark::Customization {

// Makes the body, the glass and the wheels of a car from its settings, and paints them.
//
// Holders and placements that are not set are the objects of their names below this one. A painter that is
// not set is that of this object, and also paints what has the material of the body or of the wheels.
class CarAssembler : public engine::Component {
    DESCRIBED(CarAssembler)

public:
    using Holder = engine::Handle<engine::MeshHolder>;
    using Placement = engine::Handle<engine::Transform>; // its local pose places a part; none: the origin

    Holder Body, Glass, FL_Wheel, FR_Wheel, RL_Wheel, RR_Wheel;
    Placement BrakeLights, Interior, Bumper_Front, Bumper_Rear, Skirt_Left, Skirt_Right, Hood, Spoiler;
    Placement Window, Lamps;
    engine::Handle<SetMaterialPropertyBlock> carPainter, wheelsPainter;

    engine::Event<const CarSettings&> PaintUpdated;

    void CreateCar();
    void UpdatePaint();               // builds nothing
    void UpdateCar();                 // as the player has saved it
    bool Wear(std::string_view look); // false, with a warning, when the text is no look for this car

    void SetBodyColorPreview(const engine::Color& color);
    void SetRimsColorPreview(const engine::Color& color);
    void SetDecalPreview(engine::Ref<engine::Texture> texture);

    void OnCreated() override;

protected:
    virtual CarSettings& Settings() = 0;
    virtual bool HasInterior() const { return true; }

private:
    void BuildBody();
    void BuildGlass();
    void BuildWheels();
};

} // namespace Lotmark::Customization
