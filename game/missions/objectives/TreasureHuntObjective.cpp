/*
 * Runs a treasure hunt that can be rewound. When tracking starts, the objective places treasures
 * at drop positions and listens to their triggers; the first touch of each is kept with its time
 * on the mission's clock. A TreasureTrigger separately hides its treasure on contact. Both listen
 * to Moment::WentBack and compare their stored times with the clock, so finds and hidden treasures
 * are undone by the same rule.
 */
#include "game/missions/objectives/TreasureHuntObjective.h"

#include "engine/scene/Template.h"
#include "engine/scene/Transform.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/effects/Effect.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/progression/crates/drops/DropLootCrates.h"
#include "game/progression/crates/drops/DropObject.h"
#include "game/world/map/NavigationPoint.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TreasureHuntObjectiveData) {
    c.Base<Nembrio::Missions::ObjectiveData>().FIELD(treasuresFound);
}
DESCRIBE(TreasureHuntObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(treasuresToFind);
}
DESCRIBE(TreasureTrigger) {
    c.Base<TriggerObject>().FIELD(treasure).FIELD(effect).FIELD(sound);
}

void TreasureHuntObjectiveData::Reset() {
    ObjectiveData::Reset();
    treasuresFound = 0;
}

void TreasureHuntObjective::TrackingStarts() {
    data->treasuresFound = 0;
    finds.clear();
    rewinds = Moment::WentBack.Add({this, &TreasureHuntObjective::DropUndoneFinds});
    auto poses = DropLootCrates::GetDropPositionsAndRotations(int(treasuresToFind.size()));
    for (std::size_t i = 0; i < poses.size(); ++i) {
        Ref<Template> source = resources.Load<Template>(treasuresToFind[i]);
        if (!source) continue;
        Handle<SceneObject> treasure = treasures.emplace_back(source->Create());
        treasure->Transform().SetPose(poses[i].position, poses[i].rotation);
        treasure->Get<DropObject>()->trigger->TriggerEnter.Add(
            this, [this, treasure](Handle<Collider>) { CountFind(treasure); });
    }
    // Lowers the goal to what was placed: with 5 wanted, 4 places and 1 missing template, 3
    // treasures stand, leftOut is 2 and 3 finds complete it. This needs treasures to be empty at
    // the start, which TrackingStops sees to.
    leftOut = int(treasuresToFind.size() - treasures.size());
    if (leftOut > 0)
        Nembrio::Log::WarningFormat("Only {0} of {1} treasures could be placed.", treasures.size(),
                                    treasuresToFind.size());
}

void TreasureHuntObjective::CountFind(Handle<SceneObject> treasure) {
    // A treasure counts once, however often its trigger is entered, until a rewind removes its
    // find.
    if (!IsTracking() || std::ranges::count(finds, treasure, &Find::treasure) > 0) return;
    finds.push_back({treasure, SharedProperties::ElapsedTime()->Value()});
    ++data->treasuresFound;
    Update();
}

void TreasureHuntObjective::DropUndoneFinds() {
    const float now = SharedProperties::ElapsedTime()->Value();
    // With finds at 10, 20 and 30 seconds, a rewind to 20 removes only the last, and the count
    // falls from 3 to 2.
    data->treasuresFound -= int(std::erase_if(finds, [now](const Find& find) { return find.time > now; }));
}

void TreasureHuntObjective::TrackingStops() {
    rewinds.End();
    for (const Handle<SceneObject>& treasure : std::exchange(treasures, {})) {
        if (treasure) treasure->Destroy();
    }
}

void TreasureTrigger::OnCreated() {
    TriggerObject::OnCreated();
    TriggerEnter.Add(this, &TreasureTrigger::Collect);
    if (effect) effect->PlayFinished.Add(this, &TreasureTrigger::Vanish);
    Moment::WentBack.Add(this, &TreasureTrigger::ComeBack);
}

void TreasureTrigger::Collect(Handle<Collider>) {
    // Further touches while the effect plays must not move collectedAt or start the sound again.
    if (effect && (effect->IsPlaying() || !effect->IsActive())) return;
    collectedAt = SharedProperties::ElapsedTime()->Value();
    if (!sound.empty()) Core::Audio()->Play(sound);
    effect ? effect->Play() : Vanish();
}

void TreasureTrigger::Vanish() {
    SceneObject& found = treasure ? *treasure : Object();
    if (auto mark = found.GetBelow<NavigationPoint>(true)) mark->LeaveWindows();
    found.SetActive(false);
}

void TreasureTrigger::ComeBack() {
    if (!collectedAt || *collectedAt <= SharedProperties::ElapsedTime()->Value()) return;
    // Forgotten, so that a later rewind leaves an uncollected treasure alone.
    collectedAt.reset();
    (treasure ? *treasure : Object()).SetActive(true);
    if (effect) effect->ResetEffect();
}

} // namespace Lotmark
