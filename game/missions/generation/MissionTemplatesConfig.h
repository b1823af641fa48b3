#pragma once

#include "framework/core/config/ConfigNode.h"
#include "game/missions/model/LotmarkMission.h"

namespace Lotmark::Missions {

// A whole mission that is never played itself; generated ones are copies of it.
class MissionTemplate : public LotmarkMission {
    DESCRIBED(MissionTemplate)

public:
    std::string ID;
    std::string configType; // only carried along

    std::string EntryKey() const override { return ID; }
};

// The templates of all generated missions.
class MissionTemplatesConfig : public Nembrio::Config::ConfigNode {
    DESCRIBED(MissionTemplatesConfig)

public:
    static constexpr const char* configKey = "MissionTemplatesConfig";

    std::vector<engine::Ref<MissionTemplate>> templates;

    std::string Key() const override { return configKey; }
    std::vector<engine::Ref<Nembrio::Missions::MissionBase>> Missions() const {
        return {templates.begin(), templates.end()};
    }
    engine::Ref<MissionTemplate> Find(std::string_view id) const; // may be none
};

} // namespace Lotmark::Missions
