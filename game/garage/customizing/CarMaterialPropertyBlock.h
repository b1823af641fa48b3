#pragma once

#include "game/common/rendering/SetMaterialPropertyBlock.h"
#include "game/vehicles/effects/IBrakeLamps.h"

namespace Lotmark::Customization {

// The paint and the brake lights of one car's body.
class CarMaterialPropertyBlock final : public SetMaterialPropertyBlock, public Kordyn::IBrakeLamps {
    DESCRIBED(CarMaterialPropertyBlock)

public:
    engine::Color mainColor = engine::Color::White();

    void SetProfile(const CarSettings& profile) override;
    void SetPropertyBlock() override;
    void SetBrakeLights(float intensity) override; // the paint stays
};

// The colours of one car's rims and brakes.
class WheelMaterialPropertyBlock final : public SetMaterialPropertyBlock {
    DESCRIBED(WheelMaterialPropertyBlock)

public:
    engine::Color rimColor = engine::Color::White();
    engine::Color brakeColor = {0.35f, 0.35f, 0.37f, 1};

    void SetProfile(const CarSettings& profile) override;
    void SetPropertyBlock() override;
};

// Gives its renderers one number when it starts.
class ChangeMaterialPropertyBlock final : public SetMaterialPropertyBlock {
    DESCRIBED(ChangeMaterialPropertyBlock)

public:
    std::string floatPropertyName;
    float value = 0;

    void SetProfile(const CarSettings&) override {}
    void SetPropertyBlock() override;
    void OnStarted() override { ApplyPropertyBlock(); }
};

// Marks the object of a wheel, for designers.
class WheelPointer final : public engine::Component {
    DESCRIBED(WheelPointer)
};

} // namespace Lotmark::Customization
