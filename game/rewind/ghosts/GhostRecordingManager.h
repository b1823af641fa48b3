#pragma once

#include "engine/base/OnlyOne.h"
#include "game/rewind/ghosts/GhostData.h"
#include "game/rewind/ghosts/IGhostManager.h"

namespace Lotmark {

class GhostRecorder;

// Records the player's vehicle from the start of a game, and keeps a won run as the mission's ghost.
class GhostRecordingManager final : public engine::Described, public engine::OnlyOne<GhostRecordingManager> {
    DESCRIBED(GhostRecordingManager)

public:
    explicit GhostRecordingManager(engine::Handle<IGhostManager> manager) : manager(manager) {}

    void Initialize();
    void Deinitialize();

    // In place of those before. The first object is the car, the others are its trailers.
    void AttachRecorder(const std::vector<engine::Handle<engine::SceneObject>>& objects);
    // The run so far, which ends the recording. None when there is no whole one.
    std::optional<GhostData> GetGhostData();

    // For those who make the ghosts of missions.
    inline static engine::Event<> GhostDataChanged;
    bool overwriteExistingGhostData = false;
    engine::Ref<MissionGhostData> DataToSave; // the mission's asset; may be none
    bool IsEditorMode() const { return isEditorMode; }
    void SetEditorMode(bool isOn); // records from now on, in any mission, and as finely on any machine
    void LoadDataFromAsset(const std::string& missionID);
    void RemoveGhostFromData(std::string_view ghostID);

private:
    bool IsRecordingWanted() const { return isEditorMode || manager->RecordingEnabled(); }
    void Prepare();
    void Save();
    void RemoveRecorders();

    engine::Handle<IGhostManager> manager;
    std::vector<engine::Handle<GhostRecorder>> recorders; // the car's first
    std::vector<engine::Subscription> subscriptions;
    bool isEditorMode = false;
};

} // namespace Lotmark
