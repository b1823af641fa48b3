#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/missions/MissionBase.h"

namespace Nembrio::Missions {

// A node of the configuration that holds missions. It is found by its type tag, whatever its key.
class MissionsBaseConfig : public Config::ConfigNode {
    DESCRIBED(MissionsBaseConfig)

public:
    virtual std::vector<engine::Ref<MissionBase>> Missions() const = 0;
    bool IsValid() const override;
};

// The framework's own list of missions.
class MissionsConfig : public MissionsBaseConfig {
    DESCRIBED(MissionsConfig)

public:
    static constexpr const char* DefaultKey = "Missions";

    std::vector<engine::Ref<MissionBase>> missions;

    std::string Key() const override { return DefaultKey; }
    std::vector<engine::Ref<MissionBase>> Missions() const override { return missions; }
};

// The nodes at the top of the configuration whose tag names a class below this one, in their order.
std::vector<engine::Ref<Config::ConfigNode>> FindTaggedNodes(const engine::Class& base);

} // namespace Nembrio::Missions
