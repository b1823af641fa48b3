/*
 * Passes gameplay events on to the ghost code and answers its questions about the mission and the
 * car. Initialize first ties the events, then makes the two managers, which subscribe to this
 * object's events and ask it for ids, times and objects. Nothing is cached here: each answer is
 * read from the game's state when it is asked for.
 */
#include "game/rewind/ghosts/LotmarkGhostManager.h"

#include "engine/scene/Scene.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/rewind/ghosts/GhostManager.h"
#include "game/rewind/ghosts/GhostRecordingManager.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/towing/TowController.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(IGhostManager) {
    c.Base<Described>();
}

DESCRIBE(LotmarkGhostManager) {
    c.Base<IGhostManager>();
}

void LotmarkGhostManager::Initialize() {
    ElapsedTime = SharedProperties::ElapsedTime();
    auto passOn = [this](Event<>& from, Event<>& to) {
        // The reference to the target stays good because it is a member of this object, and
        // Deinitialize ends the subscriptions.
        subscriptions.push_back(from.Add({this, [&to] { to.Raise(); }}));
    };
    passOn(GameplayEvents::VehicleLoaded, LevelLoaded);
    passOn(GameplayEvents::LevelUnloaded, LevelUnloaded);
    passOn(GameplayEvents::GameStarted, GameStarted);
    passOn(GameplayEvents::GameFinished, SaveRecordedObject);
    // The recording manager asks RecordingEnabled at the start of a game, and that reads
    // GhostManager, so it has to be there by then.
    GhostManager = Make<Lotmark::GhostManager>(this);
    GhostManager->Initialize();
    GhostRecordingManager = Make<Lotmark::GhostRecordingManager>(this);
    GhostRecordingManager->Initialize();
}

void LotmarkGhostManager::Deinitialize() {
    GhostManager->Deinitialize();
    GhostRecordingManager->Deinitialize();
    subscriptions.clear();
}

std::string LotmarkGhostManager::MissionID() const {
    return Moment::level;
}

float LotmarkGhostManager::MissionBestTime() const {
    Ref<LotmarkMissionData> record = LevelsConfigHelper::GetMissionData(MissionID());
    return record ? record->TimeBest() : 0;
}

bool LotmarkGhostManager::RecordingEnabled() const {
    return GhostManager->MissionGhostData()->recordingEnabled;
}

std::string LotmarkGhostManager::ObjectToRecordID() const {
    return PlayersCar::Info() ? PlayersCar::Info()->id : "";
}

// The trailer of a tow hook has no looks of its own.
std::vector<Handle<SceneObject>> LotmarkGhostManager::ObjectsToRecord() const {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // With an empty list no recorder is attached, and the run yields no ghost.
    if (!vehicle) return {};
    // The car has to stay in front: the end time and the interval of the ghost are taken from the
    // first recorder.
    std::vector<Handle<SceneObject>> objects = {&vehicle->Object()};
    if (vehicle->GetBelow<Kordyn::TowController>(true)) return objects;
    for (const Handle<Trailer>& trailer : vehicle->Trailers()) objects.push_back(&trailer->Object());
    return objects;
}

} // namespace Lotmark
