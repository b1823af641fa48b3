#pragma once

#include "game/rewind/ghosts/IGhostManager.h"

namespace Lotmark {

// Ties the ghosts to the gameplay state, the loaded mission and the player's vehicle.
class LotmarkGhostManager final : public IGhostManager {
    DESCRIBED(LotmarkGhostManager)

public:
    void Initialize();
    void Deinitialize();

    std::string MissionID() const override;
    float MissionBestTime() const override;
    bool RecordingEnabled() const override;
    std::string ObjectToRecordID() const override;
    std::vector<engine::Handle<engine::SceneObject>> ObjectsToRecord() const override;

private:
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Lotmark
