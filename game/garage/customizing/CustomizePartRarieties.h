#pragma once

#include "framework/core/services/CoreService.h"
#include "game/garage/customizing/CustomizeConfigNode.h"

namespace Lotmark::Garage {

// Holds the rarities of the parts for customising: `config->rarities`.
class CustomizePartRarieties : public Nembrio::CoreService {
    DESCRIBED(CustomizePartRarieties)

public:
    inline static engine::Ref<CustomizeConfigNode> config; // none when nothing is configured

protected:
    void Initialize() override;
    void Deinitialize() override { config = nullptr; }
};

} // namespace Lotmark::Garage
