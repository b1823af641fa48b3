/*
 * Describes the template classes for the config and finds a template by its exact ID. Where two
 * share an ID the first is taken, and an unknown ID gives none.
 */
#include "game/missions/generation/MissionTemplatesConfig.h"

namespace Lotmark::Missions {

using namespace engine;

DESCRIBE(MissionTemplate) {
    c.Base<LotmarkMission>().FIELD(ID).FIELD(configType);
}
DESCRIBE(MissionTemplatesConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(templates);
}

Ref<MissionTemplate> MissionTemplatesConfig::Find(std::string_view id) const {
    auto found =
        std::ranges::find_if(templates, [id](const Ref<MissionTemplate>& one) { return one->ID == id; });
    return found == templates.end() ? nullptr : *found;
}

} // namespace Lotmark::Missions
