#pragma once

#include "framework/core/services/CoreService.h"
#include "game/common/catalogues/ItemsGroup.h"
#include "game/common/catalogues/VehicleInfo.h"

namespace Lotmark {

// The vehicles as they are configured.
class VehiclesInfoConfigNode : public ItemsConfigNode<VehicleInfo> {
    DESCRIBED(VehiclesInfoConfigNode)

public:
    static constexpr std::string_view configKey = "lotmark_vehiclesInfo";
    std::string Key() const override { return std::string(configKey); }
};

// The catalogue of vehicles: VehiclesInfo::GetItem("hatch").
class VehiclesInfo : public Nembrio::CoreService, public ItemsGroup<VehicleInfo> {
    DESCRIBED(VehiclesInfo)

protected:
    void Initialize() override;
    void Deinitialize() override {}
};

} // namespace Lotmark
