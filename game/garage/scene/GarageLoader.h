#pragma once

#include "engine/base/OnlyOne.h"
#include "engine/scene/SceneObject.h"

namespace Lotmark::Garage {

// Leads from the menu state into the current garage or past it, and knows where cars leave each garage.
class GarageLoader final : public engine::Component, public engine::OnlyOne<GarageLoader> {
    DESCRIBED(GarageLoader)

public:
    // May be none: whether the next garage is passed by. It is asked once.
    inline static std::function<bool()> SkipGarage;

    static bool IsFirstPlay();
    static bool IsPlayerReady(); // he is in a room, or the game needs none

    // A child for each garage, named like it, whose children are the points.
    engine::Handle<engine::SceneObject> spawnPointsParent;
    std::string spawnPointsScene; // they count only while this scene is loaded
    std::string doorSoundKey;

    // One by chance; none in another world. Without a name: of the garage of the last selected vehicle.
    engine::Handle<engine::Transform> GetSpawnPoint(std::string_view garageName = "") const;
    bool HasSpawnPoints(std::string_view groupName) const;
    void StartGame();

    void OnCreated() override;
    void OnDestroyed() override;

private:
    engine::Routine GoOnAfterSwitch(bool skips);
};

} // namespace Lotmark::Garage
