#pragma once

#include "engine/base/Quaternion.h"
#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// A box in the air in which something may begin to fall.
struct DropAreaData {
    std::string name;
    engine::Vector3 center;
    engine::Quaternion rotation; // of what falls; the box keeps to the world's axes
    engine::Vector3 size;
};

// Areas of which a drop uses one at most.
struct DropAreasGroup {
    std::string name;
    std::vector<DropAreaData> dropAreas;
};

// Where crates and treasures fall.
class DropLootCrateConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(DropLootCrateConfigNode)

public:
    static constexpr const char* configKey = "DropLootCrateConfigNode";

    std::vector<DropAreasGroup> dropAreaGroups;

    std::string Key() const override { return configKey; }
};

// Lets things fall from the sky.
class DropLootCrates {
public:
    struct Pose {
        engine::Vector3 position;
        engine::Quaternion rotation;
    };
    static bool IsVideaAvailable();

    // Each in another group, so there may be fewer.
    static std::vector<Pose> GetDropPositionsAndRotations(int amount);
    static std::string GetVideoVariantKey() { return "videoForCrate"; }
};

} // namespace Lotmark
