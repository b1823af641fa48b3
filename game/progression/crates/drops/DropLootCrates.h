#pragma once

#include "engine/base/Quaternion.h"
#include "engine/scene/SceneObject.h"
#include "game/garage/crafting/CraftingNode.h"

namespace engine::online {
class Value;
}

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

// The networked object that stands for one kind of crate.
struct DropCrateTemplate {
    std::string name; // the crate's id
    std::string pathToTemplate;
};

// What a drop costs and brings, and where crates and treasures fall.
class DropLootCrateConfigNode : public Garage::CraftingNode<DropLootCrateConfigNode> {
    DESCRIBED(DropLootCrateConfigNode)

public:
    static constexpr std::string_view configKey = "DropLootCrateConfigNode";

    int numberOfCratesToDrop = 3; // also the most that one request brings
    int numberOfCratesToDropForVideo = 1;
    std::string requiredCurrency;
    std::string rewardCurrency;
    std::string itemID;                  // of the store; its price is that of a drop
    std::string pathToDropTemplate;      // for a crate without one of its own
    float maxNavigationCircleOffset = 0; // metres by which a mark on the map may be off, each way
    int socialPointsReward = 50;
    int socialPointsRewardForVideo = 30;
    int timeBetweenVideosInMinutes = 5;
    std::string videoVariantKey = "videoForCrate";
    std::vector<DropCrateTemplate> crateTemplates;
    std::vector<DropAreasGroup> dropAreaGroups;
    std::vector<std::string> spawnTexts, claimTexts; // the keys that other players may have shown here
};

// Lets crates fall from the sky, for all players of the room. The master creates them.
class DropLootCrates {
public:
    using Value = engine::online::Value;
    using Paths = std::vector<std::string>;

    struct Pose {
        engine::Vector3 position;
        engine::Quaternion rotation;
    };

    static constexpr std::size_t mostLyingCrates = 30;

    static engine::Ref<DropLootCrateConfigNode> Config() { return DropLootCrateConfigNode::Read(); }
    static std::string GetVideoVariantKey() { return Config()->videoVariantKey; }
    static bool IsVideoAvailable();
    static int GetSocialPointsReward(bool isForVideo = false);
    static int GetNumberOfCratesToDrop(bool isForVideo = false);

    static std::string GetDropTemplatePath(); // of the next crate of the order
    static std::string TemplatePathOf(std::string_view crateID);
    // Each in another group, so there may be fewer.
    static std::vector<Pose> GetDropPositionsAndRotations(int amount);
    static bool CanDrop(); // there are places, and kinds of crates
    static bool IsFull();  // no more fall until some are claimed

    // For the master; only templates of the configuration. Returns the views.
    static std::vector<int> SpawnCrates(const Paths& paths);

    // Messages of other players.
    static void TakeSpawnRequest(const Value& paths);
    static void TakeSpawned(const Value& text);
    static void TakeClaimed(const Value& text, const Value& crateID);

    // Only whose car was at a crate may have it removed.
    static bool MayRemove(const engine::SceneObject& object, int actorID);
};

} // namespace Lotmark
