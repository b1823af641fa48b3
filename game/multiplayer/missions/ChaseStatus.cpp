/*
 * Follows the chase of the loaded mission and shows its state on a label, on marks and on name
 * tags. Loading a level hands its objective, or none, to Follow, which clears what the last chase
 * left; unloading clears it too. While there is a chase, OnFrame first marks robbers whose cars
 * have appeared and then renews the label if the role or the hits have changed.
 */
#include "game/multiplayer/missions/ChaseStatus.h"

#include "engine/scene/Template.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/player/profile/NetworkingPlayerExtension.h"
#include "game/screens/signs/PlayerInGameCanvas.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ChaseStatus) {
    c.Base<Component>().FIELD(panel).FIELD(label).FIELD(robberMark);
}

namespace {

void PaintNameTag(Multiplayer::MultiplayerCarController& car, bool isHunted) {
    if (auto tag = car.SignHolder().GetBelow<PlayerInGameCanvas>(true))
        tag->huntedGround->SetActive(isHunted);
}

} // namespace

void ChaseStatus::OnCreated() {
    GameplayEvents::LevelLoaded.Add(this, [this] {
        const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
        Follow(mission ? MissionFacts::Chase(*mission) : nullptr);
    });
    GameplayEvents::LevelWillUnload.Add(this, [this] { Follow(nullptr); });
}

void ChaseStatus::Follow(Handle<Missions::Police::MultiplayerHitObjective> objective) {
    chase = objective;
    // An empty value equals no state, so the label is written anew even if the next chase begins
    // with the same role and hits.
    shown.reset();
    panel->SetActive(bool(chase));
    // A mark may have gone with its car already, hence the check. For the others the car is found
    // through the mark, so the tag is repainted before the mark is destroyed.
    for (const Handle<SceneObject>& mark : std::exchange(marks, {})) {
        if (!mark) continue;
        if (auto car = Multiplayer::MultiplayerCarController::Of(*mark)) PaintNameTag(*car, false);
        mark->Destroy();
    }
}

void ChaseStatus::OnFrame() {
    if (!chase) return;
    MarkRobbers();
    const std::pair now{chase->IsTarget(), chase->Hits()};
    if (std::exchange(shown, now) == now) return;
    label->SetText(chase->IsTarget() ? "joint.robber" : "joint.cop", std::to_string(chase->Hits()),
                   std::to_string(chase->numberOfHits));
}

// A mark goes with its car, and a robber may still be changing his.
void ChaseStatus::MarkRobbers() {
    const MultiplayerMissionManager::Players& players = MultiplayerMissionManager::Starters();
    for (Slot target : chase->targetSlots) {
        auto slot = std::size_t(target);
        // A mark lost with an old car reads as none, so the robber is marked again on his next
        // one. The local player gets no mark on himself.
        if (slot >= players.size() || marks[slot] || IsLocal(players[slot])) continue;
        auto car = Multiplayer::NetworkingPlayerExtension::Car(players[slot]);
        // The slot stays empty while he has no car, and the next frame tries again.
        if (!car) continue;
        marks[slot] = robberMark->Create(car->Transform().Position(), {}, &car->Object());
        PaintNameTag(*car, true);
    }
}

} // namespace Lotmark
