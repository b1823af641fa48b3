#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/services/RunningService.h"
#include "game/vehicles/physics/PhysicsMaterialData.h"

namespace Kordyn {

// The kinds of ground as they are configured.
class PhysicsMaterialsDataConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(PhysicsMaterialsDataConfigNode)

public:
    static constexpr std::string_view configKey = "PhysicsMaterialsDataConfigNode";
    std::string Key() const override { return std::string(configKey); }

    std::vector<PhysicsMaterialData> physicsMaterials; // the first stands for all that are not listed

    std::vector<std::string> GetPhysicsMaterialsKeys() const;
};

// Hands out the kinds of ground.
class PhysicsMaterialsDatas : public Nembrio::RunningService<PhysicsMaterialsDatas> {
    DESCRIBED(PhysicsMaterialsDatas)

public:
    static std::vector<PhysicsMaterialData> GetPhysicsMaterials(); // those whose material exists

protected:
    void Initialize() override;
    void Deinitialize() override {}

private:
    engine::Ref<PhysicsMaterialsDataConfigNode> config;
};

} // namespace Kordyn
