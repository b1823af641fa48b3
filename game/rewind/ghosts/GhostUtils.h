#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/properties/SmartProperty.h"
#include "game/rewind/ghosts/GhostData.h"

namespace Lotmark {

// How long a ghost may be, and where ghosts are kept.
class GhostRecorderConfigNode final : public Nembrio::Config::ConfigNode {
    DESCRIBED(GhostRecorderConfigNode)

public:
    static constexpr const char* configKey = "GhostRecorderConfig";
    std::string Key() const override { return configKey; }

    float recordingBuffer = 0; // seconds; a longer run is not saved
    std::string resourcesPathToGhostData = "Ghosts/Data/";
    std::string resourcesPathToGhostTemplates = "Ghosts/Templates/"; // the vehicle's id follows

    // For those who make ghosts. Paths are seen from the project's folder.
    std::string assetPathToGhostsData = "content/Ghosts/Data/";
    std::string assetPathToGhostTemplates = "content/Ghosts/Templates/";
    std::string pathToGhostMaterial;
    std::vector<std::string> runOptions = {RunOptions::standard, RunOptions::timeAttack,
                                           RunOptions::triggerActivated, RunOptions::timeActivated,
                                           RunOptions::takeRandom};
};

namespace GhostUtils {

using Ghosts = std::vector<GhostData>;

engine::Ref<GhostRecorderConfigNode> Config();
std::string GetResourcesPathToData(const std::string& missionID);
std::string GetAssetPathToData(const std::string& missionID);
std::string DataPropertyKey(const std::string& missionID);
// The player's own; its value is none until he has one.
engine::Ref<Nembrio::SmartProperty<engine::Ref<Ghosts>>> SavedGhosts(const std::string& missionID);
bool HasGhost(const std::string& missionID); // one that comes with the mission, or his own

// The first of equal ones; none of an empty list.
const GhostData* GetTheBestGhost(const Ghosts& ghosts);
const GhostData* GetTheSlowestGhost(const Ghosts& ghosts);
const GhostData* GetTheSlowestGhost(const Ghosts& ghosts, float time); // that beats it, or else the best

} // namespace GhostUtils
} // namespace Lotmark
