#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Vector2.h"
#include "engine/scene/Component.h"

namespace engine {
class Material;
}

namespace Lotmark::Weather {

// Lays snow on the town when the remote values say so.
class SnowEffectController final : public engine::Component {
    DESCRIBED(SnowEffectController)

public:
    static constexpr const char* SnowFeatureKey = "SNOW_FEATURE";

    std::string materialPath;
    std::string snowEnabledKey;
    std::string snowIntensityKey;
    engine::Vector2 snowIntensityMinMax; // the material's "_Snow" at the intensities 1 and 0

    void OnStarted() override;

private:
    void Apply(const engine::OrderedMap<std::string, std::string>& remoteValues);

    engine::Ref<engine::Material> material;
};

} // namespace Lotmark::Weather
