/*
 * Puts recorders on the player's objects when a game starts and turns them into a stored ghost
 * when the run is won. GameStarted leads to Prepare, SaveRecordedObject to Save, which collects
 * the samples through GetGhostData. Collecting uses the recorders up, so a second call finds none
 * until new ones are attached.
 */
#include "game/rewind/ghosts/GhostRecordingManager.h"

#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/rewind/ghosts/GhostManager.h"
#include "game/rewind/ghosts/GhostRecorder.h"
#include "game/rewind/ghosts/GhostUtils.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(GhostRecordingManager) {
    c.Base<Described>();
}

void GhostRecordingManager::Initialize() {
    if (instance)
        Log::Error("Double GhostRecordingManager instance!");
    else
        instance = this;
    subscriptions.push_back(manager->GameStarted.Add({this, &GhostRecordingManager::Prepare}));
    subscriptions.push_back(manager->SaveRecordedObject.Add({this, &GhostRecordingManager::Save}));
}

void GhostRecordingManager::Deinitialize() {
    subscriptions.clear();
    RemoveRecorders();
    // Another instance may hold the place, and it must keep it.
    if (instance.Get() == this) instance = nullptr;
}

void GhostRecordingManager::Prepare() {
    if (!IsRecordingWanted()) return RemoveRecorders();
    AttachRecorder(manager->ObjectsToRecord());
    LoadDataFromAsset(manager->MissionID());
}

void GhostRecordingManager::AttachRecorder(const std::vector<Handle<SceneObject>>& objects) {
    RemoveRecorders();
    for (const Handle<SceneObject>& object : objects) {
        GhostRecorder& recorder = *recorders.emplace_back(object->Add<GhostRecorder>());
        // Both intervals become the finer machine's, so a ghost made in the editor does not depend
        // on the device.
        if (isEditorMode) recorder.recordIntervalLowPerformance = recorder.recordIntervalHighPerformance;
    }
}

void GhostRecordingManager::RemoveRecorders() {
    // The list is emptied before the first recorder goes, and a handle whose object has vanished
    // is passed over.
    for (const Handle<GhostRecorder>& recorder : std::exchange(recorders, {})) {
        if (recorder) recorder->DestroyNow();
    }
}

std::optional<GhostData> GhostRecordingManager::GetGhostData() {
    if (recorders.empty()) {
        Log::Error("[GhostRecorder] there is no recorders to save!");
        return std::nullopt;
    }
    if (std::ranges::count(recorders, nullptr) > 0) { // a lost room took the car away during the run
        recorders.clear();
        return std::nullopt;
    }
    GhostData ghost;
    ghost.templateID = manager->ObjectToRecordID();
    // The first recorder speaks for the whole ghost. Its values must be read before
    // RemoveRecorders destroys it.
    ghost.recordInterval = recorders.front()->RecordInterval();
    ghost.endTime = recorders.front()->LastRecordTime();
    for (const Handle<GhostRecorder>& recorder : recorders) ghost.recordings.push_back(recorder->Recording());
    RemoveRecorders();
    // One unplayable recording, a trailer's as much as the car's, discards the whole ghost.
    if (!std::ranges::all_of(ghost.recordings, &GhostRecording::IsPlayable)) return std::nullopt;
    return ghost;
}

// The mission's best time already counts this run.
void GhostRecordingManager::Save() {
    if (!IsRecordingWanted()) return;
    std::optional<GhostData> ghost = GetGhostData();
    auto saved = GhostUtils::SavedGhosts(manager->MissionID());
    if (!ghost || !saved) return;
    // A new best run is not slower than itself: with a best time of 60, a last sample at 59.9
    // passes and one at 62 does not.
    bool isSlower = manager->MissionBestTime() < ghost->endTime;
    if (isSlower && manager->GhostManager->MissionGhostData()->saveOnlyBetter) return;
    // A list of one takes the place of the former value, so older ghosts of the mission are not
    // kept.
    saved->SetValue(Make<GhostUtils::Ghosts>(1, *ghost));
}

void GhostRecordingManager::SetEditorMode(bool isOn) {
    isEditorMode = isOn;
    Prepare();
}

void GhostRecordingManager::LoadDataFromAsset(const std::string& missionID) {
    DataToSave = resources.Load<MissionGhostData>(GhostUtils::GetResourcesPathToData(missionID));
}

void GhostRecordingManager::RemoveGhostFromData(std::string_view ghostID) {
    if (DataToSave)
        std::erase_if(DataToSave->ghosts, [&](const GhostData& ghost) { return ghost.id == ghostID; });
    // Raised even when no asset is loaded or no ghost had that id.
    GhostDataChanged.Raise();
}

} // namespace Lotmark
