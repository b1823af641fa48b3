/*
 * Picks the places from which things fall, using the areas in the configuration, and tells whether
 * the video for a crate is available. Each pose takes a random group, a random area in it and a
 * random point in that area's box.
 */
#include "game/progression/crates/DropLootCrates.h"

#include "engine/base/Random.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IVideos.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DropAreaData) {
    c.FIELD(name).FIELD(center).FIELD(rotation).FIELD(size);
}
DESCRIBE(DropAreasGroup) {
    c.FIELD(name).FIELD(dropAreas);
}
DESCRIBE(DropLootCrateConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(dropAreaGroups);
}

bool DropLootCrates::IsVideaAvailable() {
    return Core::Adverts()->Videos().IsAvailable("videoForCrate");
}

std::vector<DropLootCrates::Pose> DropLootCrates::GetDropPositionsAndRotations(int amount) {
    // A copy, so the groups erased below stay in the configuration.
    auto groups =
        Core::Config()
            ->GetDeserializedPropertyTree<DropLootCrateConfigNode>(DropLootCrateConfigNode::configKey)
            ->dropAreaGroups;
    // An empty group has no area to pick.
    std::erase_if(groups, [](const DropAreasGroup& group) { return group.dropAreas.empty(); });
    Random& random = Random::Shared();
    std::vector<Pose> poses;
    // Asking for 5 with 3 usable groups gives 3 poses.
    while (std::ssize(poses) < amount && !groups.empty()) {
        auto group = groups.begin() + random.Range(0, int(groups.size()));
        const DropAreaData& area = group->dropAreas[random.Range(0, int(group->dropAreas.size()))];
        // Shares of the size: center 100 and size 10 give 95 to 105.
        Vector3 share{random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f)};
        poses.push_back({area.center + Scale(share, area.size), area.rotation});
        groups.erase(group);
    }
    return poses;
}

} // namespace Lotmark
