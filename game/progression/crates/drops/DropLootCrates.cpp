/*
 * Makes crates fall and settles who may take them away. SpawnCrates drops a batch at points from
 * GetDropPositionsAndRotations and returns the view IDs; on the master, TakeSpawnRequest does this
 * for another player and sends the IDs out. TakeSpawned and TakeClaimed check what other players
 * report against the known texts and crate IDs, then show it as news. TakeClaimed also notes the
 * claimant on the crate, and MayRemove goes by that note, so a claim has to arrive before the
 * removal.
 */
#include "game/progression/crates/drops/DropLootCrates.h"

#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/networking/Networking.h"
#include "framework/networking/NetworkingView.h"
#include "framework/plugins/adverts/IVideos.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/drops/DropBoxMessage.h"
#include "game/progression/crates/drops/DropCrate.h"
#include "game/ui/messages/MessagesWindow.h"

namespace Lotmark {

using namespace engine;
namespace Networking = Nembrio::Networking;

DESCRIBE(DropAreaData) {
    c.FIELD(name).FIELD(center).FIELD(rotation).FIELD(size);
}
DESCRIBE(DropAreasGroup) {
    c.FIELD(name).FIELD(dropAreas);
}
DESCRIBE(DropCrateTemplate) {
    c.FIELD(name).FIELD(pathToTemplate);
}
DESCRIBE(DropLootCrateConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(numberOfCratesToDrop).FIELD(numberOfCratesToDropForVideo);
    c.FIELD(requiredCurrency).FIELD(rewardCurrency).FIELD(itemID).FIELD(pathToDropTemplate);
    c.FIELD(maxNavigationCircleOffset).FIELD(socialPointsReward).FIELD(socialPointsRewardForVideo);
    c.FIELD(timeBetweenVideosInMinutes).FIELD(videoVariantKey).FIELD(crateTemplates).FIELD(dropAreaGroups);
    c.FIELD(spawnTexts).FIELD(claimTexts);
}

namespace {

bool IsCrateTemplate(const std::string& path) {
    Ref<DropLootCrateConfigNode> config = DropLootCrates::Config();
    return !path.empty() &&
           (path == config->pathToDropTemplate ||
            std::ranges::count(config->crateTemplates, path, &DropCrateTemplate::pathToTemplate) > 0);
}

bool IsOneOfTexts(const online::Value& value, const std::vector<std::string>& allowed) {
    // The value comes from another player and may hold another type, so it must be a string and on
    // the list.
    return value.As<std::string>() && std::ranges::count(allowed, *value.As<std::string>()) > 0;
}

void ShowSendersNews(std::string_view kind, const std::string& text, const std::string& crateID) {
    RoomPlayer sender = Networking::GetPlayer(Networking::Sender());
    // Without a player there is no name to show, so the news is dropped.
    if (!sender) return;
    auto message = Make<DropBoxMessageBase>(sender, text, crateID);
    message->sender = sender->actorID();
    MessagesWindow::Init()->DisplayMessage(kind, message);
}

// The nearest of this kind at which the player's car is. He opens none twice, so each claim is for another.
Handle<DropCrate> CrateAtCarOf(int actorID, const std::string& crateID) {
    constexpr float reach = 20; // metres: its copy runs late, and a fast car is soon past
    auto car = Multiplayer::RoomCars::GetCarByOwner(actorID);
    Handle<DropCrate> nearest;
    // Starting at the reach makes it the limit too: of crates at 25, 12 and 7 metres, the first is
    // refused, the second taken, and the third replaces it.
    float least = reach;
    for (const Handle<DropCrate>& crate :
         car ? scenes.FindAll<DropCrate>(true) : std::vector<Handle<DropCrate>>()) {
        float distance = Distance(crate->Transform().Position(), car->Transform().Position());
        if (crate->crateID != crateID || crate->claimant == actorID || distance >= least) continue;
        nearest = crate;
        least = distance;
    }
    return nearest;
}

} // namespace

bool DropLootCrates::IsVideoAvailable() {
    return Core::Adverts()->Videos().IsAvailable(GetVideoVariantKey());
}

int DropLootCrates::GetSocialPointsReward(bool isForVideo) {
    return isForVideo ? Config()->socialPointsRewardForVideo : Config()->socialPointsReward;
}

int DropLootCrates::GetNumberOfCratesToDrop(bool isForVideo) {
    return isForVideo ? Config()->numberOfCratesToDropForVideo : Config()->numberOfCratesToDrop;
}

std::string DropLootCrates::GetDropTemplatePath() {
    return TemplatePathOf(LootHandler::GetNextCargoDropCrate());
}

std::string DropLootCrates::TemplatePathOf(std::string_view crateID) {
    Ref<DropLootCrateConfigNode> config = Config();
    auto own = std::ranges::find(config->crateTemplates, crateID, &DropCrateTemplate::name);
    // A kind without an entry of its own falls with the common template, so several crate IDs can
    // share one path.
    return own != config->crateTemplates.end() ? own->pathToTemplate : config->pathToDropTemplate;
}

bool DropLootCrates::CanDrop() {
    Ref<DropLootCrateConfigNode> config = Config();
    // GetDropPositionsAndRotations skips groups without areas, so at least one group must have
    // some or there is no point to drop at.
    auto hasAreas = [](const DropAreasGroup& group) { return !group.dropAreas.empty(); };
    return std::ranges::any_of(config->dropAreaGroups, hasAreas) &&
           !LootHandler::GetCurrentCargoDropCrate().empty();
}

bool DropLootCrates::IsFull() {
    return scenes.FindAll<DropCrate>(true).size() >= mostLyingCrates;
}

std::vector<int> DropLootCrates::SpawnCrates(const Paths& paths) {
    std::vector<int> views;
    // Asked once for the whole batch. The empty list tells the caller that nothing fell, so the
    // orders stay open and are requested again.
    if (IsFull()) return views;
    std::vector<Pose> poses = GetDropPositionsAndRotations(GetNumberOfCratesToDrop());
    // With five paths and three points only the first three paths are used. A refused path leaves
    // its point unused.
    for (std::size_t i = 0; i < std::min(poses.size(), paths.size()); ++i) {
        // A path can come from another player's request, so only templates named in the config are
        // created.
        if (!IsCrateTemplate(paths[i])) continue;
        auto crate = Networking::NetworkInstantiate(paths[i], poses[i].position, poses[i].rotation, true);
        if (crate) views.push_back(crate->Get<Networking::NetworkingView>()->viewID());
    }
    return views;
}

void DropLootCrates::TakeSpawnRequest(const Value& paths) {
    if (!Networking::isMasterClient() || !paths.As<Paths>()) return;
    // The answer goes to all the others, so it carries the asker's ID beside the view IDs. It is
    // sent even if nothing fell.
    Networking::SendMessage(Networking::NetworkTargets::Others, true,
                            Multiplayer::MultiplayerMessageType::BoxesFallen, Networking::Sender(),
                            SpawnCrates(*paths.As<Paths>()));
}

void DropLootCrates::TakeSpawned(const Value& text) {
    if (IsOneOfTexts(text, Config()->spawnTexts))
        ShowSendersNews("BoxesSpawned", *text.As<std::string>(), "");
}

void DropLootCrates::TakeClaimed(const Value& text, const Value& crateID) {
    if (!IsOneOfTexts(text, Config()->claimTexts) || !IsOneOfTexts(crateID, LootHandler::AllCrateIDs()))
        return;
    Handle<DropCrate> crate = CrateAtCarOf(Networking::Sender(), *crateID.As<std::string>());
    // A claim counts only if the sender's car, as it stands on this machine, is near such a crate.
    // Otherwise there is neither a claimant nor any news.
    if (!crate) return;
    // The first claimant keeps the right to remove the crate; a later one still has his news
    // shown.
    if (crate->claimant == 0) crate->claimant = Networking::Sender();
    ShowSendersNews("BoxClaimed", *text.As<std::string>(), *crateID.As<std::string>());
}

bool DropLootCrates::MayRemove(const SceneObject& object, int actorID) {
    Handle<DropCrate> crate = object.GetBelow<DropCrate>(true);
    // Only crates are held back here; an object without one passes.
    return !crate || crate->claimant == actorID;
}

// What falls on what lies there would be mistaken for it.
static bool IsTaken(const DropAreaData& area) {
    constexpr float apart = 8; // metres
    return std::ranges::any_of(scenes.FindAll<DropObject>(true), [&](const Handle<DropObject>& lying) {
        // Height is left out, so a crate still in the air above the area counts as well.
        return Distance(lying->Transform().Position().XZ(), area.center.XZ()) < apart;
    });
}

std::vector<DropLootCrates::Pose> DropLootCrates::GetDropPositionsAndRotations(int amount) {
    std::vector<DropAreasGroup> groups = Config()->dropAreaGroups;
    std::erase_if(groups, [](const DropAreasGroup& group) { return group.dropAreas.empty(); });
    Random& random = Random::Shared();
    std::vector<DropAreaData> areas; // one of each group, in any order
    while (!groups.empty()) {
        // Each pass takes one area from a random group and then removes the group, so no group
        // gives two points and the loop ends.
        auto group = groups.begin() + random.Range(0, int(groups.size()));
        areas.push_back(group->dropAreas[std::size_t(random.Range(0, int(group->dropAreas.size())))]);
        groups.erase(group);
    }
    // Free areas move to the front in their random order, and taken ones serve only when those run
    // out. With three free, two taken and an amount of four, one taken area is used.
    std::ranges::stable_partition(areas, [](const DropAreaData& area) { return !IsTaken(area); });
    // A negative amount is raised to 0 first, as the cast to an unsigned size would turn it into a
    // huge number.
    areas.resize(std::min(areas.size(), std::size_t(std::max(amount, 0))));

    std::vector<Pose> poses;
    for (const DropAreaData& area : areas) {
        // Shares from -0.5 to 0.5 spread the point around the centre: a size of 10 along an axis
        // gives an offset from -5 to 5.
        Vector3 share{random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f), random.Range(-0.5f, 0.5f)};
        poses.push_back({area.center + Scale(share, area.size), area.rotation});
    }
    return poses;
}

} // namespace Lotmark
