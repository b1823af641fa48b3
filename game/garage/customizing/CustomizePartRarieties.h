#pragma once

#include "framework/core/services/RunningService.h"
#include "game/garage/customizing/CustomizeConfigNode.h"

namespace Lotmark::Garage {

// Holds the rarities of the parts for customising: `config->rarities`.
class CustomizePartRarieties : public Nembrio::RunningService<CustomizePartRarieties> {
    DESCRIBED(CustomizePartRarieties)

public:
    engine::Ref<CustomizeConfigNode> config; // none when nothing is configured

protected:
    void Initialize() override;
    void Deinitialize() override {}
};

} // namespace Lotmark::Garage
