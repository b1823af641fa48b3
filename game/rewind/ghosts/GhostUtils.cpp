/*
 * Works out where the ghosts of a mission are kept and picks one from a list by its end time. The
 * paths come from the configuration, while the player's own ghosts lie in a saved property whose
 * key is made from the mission's id.
 */
#include "game/rewind/ghosts/GhostUtils.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GhostRecorderConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(recordingBuffer);
    c.FIELD(resourcesPathToGhostData).FIELD(resourcesPathToGhostTemplates).FIELD(assetPathToGhostsData);
    c.FIELD(assetPathToGhostTemplates).FIELD(pathToGhostMaterial).FIELD(runOptions);
}

Ref<GhostRecorderConfigNode> GhostUtils::Config() {
    return Core::Config()->GetDeserializedPropertyTree<GhostRecorderConfigNode>(
        GhostRecorderConfigNode::configKey);
}

std::string GhostUtils::GetResourcesPathToData(const std::string& missionID) {
    // No slash is added, so the configured folder must end in one: "Ghosts/Data/" and "m1" give
    // "Ghosts/Data/m1".
    return Config()->resourcesPathToGhostData + missionID;
}

std::string GhostUtils::GetAssetPathToData(const std::string& missionID) {
    return Config()->assetPathToGhostsData + missionID + ".asset.xml";
}

std::string GhostUtils::DataPropertyKey(const std::string& missionID) {
    return "ghosts_" + missionID;
}

// In a container of their own, so that they are not encoded again with every other save.
Ref<Nembrio::SmartProperty<Ref<GhostUtils::Ghosts>>> GhostUtils::SavedGhosts(const std::string& missionID) {
    return Core::Data()->GetProperty<Ref<Ghosts>>(DataPropertyKey(missionID), Ref<Ghosts>(), "Ghosts");
}

bool GhostUtils::HasGhost(const std::string& missionID) {
    auto delivered = resources.Load<MissionGhostData>(GetResourcesPathToData(missionID));
    auto own = SavedGhosts(missionID);
    // A property without a value and an empty list both count as no ghost.
    return (delivered && delivered->hasPrerecordedGhost) || (own && own->Value() && !own->Value()->empty());
}

// The result points into the list, so it holds only as long as the list lives and is not changed.
const GhostData* GhostUtils::GetTheBestGhost(const Ghosts& ghosts) {
    return ghosts.empty() ? nullptr : &*std::ranges::min_element(ghosts, {}, &GhostData::endTime);
}

const GhostData* GhostUtils::GetTheSlowestGhost(const Ghosts& ghosts) {
    return ghosts.empty() ? nullptr : &*std::ranges::max_element(ghosts, {}, &GhostData::endTime);
}

const GhostData* GhostUtils::GetTheSlowestGhost(const Ghosts& ghosts, float time) {
    const GhostData* slowest = nullptr;
    for (const GhostData& ghost : ghosts) {
        // An equal time does not count as beaten. Of 50, 55 and 70, a time of 60 picks 55; a time
        // of 50 finds nothing and falls back to the best, 50.
        if (ghost.endTime < time && (!slowest || ghost.endTime > slowest->endTime)) slowest = &ghost;
    }
    return slowest ? slowest : GetTheBestGhost(ghosts);
}

} // namespace Lotmark
