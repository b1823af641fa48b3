#pragma once

#include "game/common/rendering/SetMaterialPropertyBlock.h"

namespace Lotmark {

// Gives its renderers one colour.
class ColorPropertyBlock final : public SetMaterialPropertyBlock {
    DESCRIBED(ColorPropertyBlock)

public:
    engine::Color color = engine::Color::White();
    std::string colorPropertyName = "_Color";

    void SetPropertyBlock() override;
    void SetProfile(const Customization::CarSettings&) override {}

    void OnEnabled() override { ApplyPropertyBlock(); }
};

// Gives its renderers another colour by chance each time it is switched on.
class RandomColorMaterialPropertyBlock final : public SetMaterialPropertyBlock {
    DESCRIBED(RandomColorMaterialPropertyBlock)

public:
    void SetPropertyBlock() override;
    void SetProfile(const Customization::CarSettings&) override {}

    void OnEnabled() override { ApplyPropertyBlock(); }
};

} // namespace Lotmark
