#pragma once

#include "game/garage/customizing/CarAssembler.h"

namespace Lotmark::Customization {

// Gives the ghost car below it parts and one of its model's own colours, all drawn by chance.
class GhostCustomizer final : public CarAssembler {
    DESCRIBED(GhostCustomizer)

public:
    engine::Ref<CarSettings> blueprintProfile;
    engine::Color tint = {0.62f, 0.62f, 0.62f, 0.28f}; // times the paint: the colour of the see-through body

    const CarLook& Look() const { return look; }

    void OnCreated() override;

protected:
    CarSettings& Settings() override { return *profile; }
    bool HasInterior() const override { return false; }

private:
    void DrawLook(const CompatibileParts& car);
    void Tint(const CarSettings& settings);

    engine::Ref<CarSettings> profile;
    CarLook look;
};

} // namespace Lotmark::Customization
