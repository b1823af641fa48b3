#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "framework/core/properties/SmartProperty.h"

namespace engine {
class SceneObject;
}

namespace Lotmark {

class GhostManager;
class GhostRecordingManager;

// What ghosts need of the game.
class IGhostManager : public engine::Described {
    DESCRIBED(IGhostManager)

public:
    engine::Ref<Nembrio::SmartProperty<float>> ElapsedTime; // the mission's clock
    engine::Ref<Lotmark::GhostManager> GhostManager;
    engine::Ref<Lotmark::GhostRecordingManager> GhostRecordingManager;

    engine::Event<> LevelLoaded; // with the player's vehicle
    engine::Event<> LevelUnloaded;
    engine::Event<> GameStarted;
    engine::Event<> SaveRecordedObject; // the run is won

    virtual std::string MissionID() const = 0;
    virtual float MissionBestTime() const = 0; // seconds; 0 without one
    virtual bool RecordingEnabled() const = 0;
    virtual std::string ObjectToRecordID() const = 0;                                     // the vehicle's
    virtual std::vector<engine::Handle<engine::SceneObject>> ObjectsToRecord() const = 0; // the car first
};

} // namespace Lotmark
