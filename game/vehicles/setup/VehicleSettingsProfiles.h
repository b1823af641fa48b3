#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/RunningService.h"

namespace Kordyn {

class VehicleSettingsProfile;

// The physics profiles as they are configured.
class VehicleSettingsProfilesConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(VehicleSettingsProfilesConfigNode)

public:
    static constexpr std::string_view configKey = "Kordyn_VehiclesSettingsProfiles";
    std::string Key() const override { return std::string(configKey); }

    std::vector<engine::Ref<VehicleSettingsProfile>> vehicleSettings;

    engine::Ref<VehicleSettingsProfile> GetProfile(std::string_view profileKey) const; // the first, or none
};

// Hands out the physics profiles. All who ask share them, so change only copies.
class VehicleSettingsProfiles : public Nembrio::RunningService<VehicleSettingsProfiles> {
    DESCRIBED(VehicleSettingsProfiles)

public:
    static engine::Ref<VehicleSettingsProfile> GetSettingsProfile(std::string_view settingsProfileKey);

protected:
    void Initialize() override;
    void Deinitialize() override {}

private:
    engine::Ref<VehicleSettingsProfilesConfigNode> config;
};

} // namespace Kordyn
