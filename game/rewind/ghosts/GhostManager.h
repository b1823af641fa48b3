#pragma once

#include "game/rewind/ghosts/GhostData.h"
#include "game/rewind/ghosts/IGhostManager.h"

namespace Lotmark {

// Puts the mission's ghosts and the player's own into a level, and takes them out with it.
class GhostManager final : public engine::Described {
    DESCRIBED(GhostManager)

public:
    explicit GhostManager(engine::Handle<IGhostManager> manager) : manager(manager) {}

    void Initialize();
    void Deinitialize();

    // That of the loaded mission; for a mission that has none, one without ghosts that records nothing.
    const engine::Ref<Lotmark::MissionGhostData>& MissionGhostData();
    void UnloadGhosts();

private:
    void LoadGhosts();
    std::vector<GhostData> ChooseGhosts();
    void CreateGhost(const GhostData& ghost);

    engine::Handle<IGhostManager> manager;
    engine::Ref<Lotmark::MissionGhostData> missionGhostData;
    std::vector<engine::Handle<engine::SceneObject>> created;
    bool areLoaded = false;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Lotmark
