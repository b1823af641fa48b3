#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"
#include "game/rewind/ghosts/GhostData.h"

namespace engine {
class RigidBody;
}

namespace Lotmark {

class IGhostManager;

// One moving part of a ghost: its car, which is the master, or a trailer. From its start to the end of the
// game it is where its recording has it at the level's time, so it goes back with every rewind.
class Ghost : public engine::Component {
    DESCRIBED(Ghost)

public:
    inline static std::vector<engine::Handle<Ghost>> ghosts; // all parts, in the order in which they came
    static engine::Handle<engine::Transform> FirstBody();    // that of the level's first ghost, or none

    engine::Handle<engine::Transform> body; // what is seen, and what waypoints notice
    engine::Event<> StartedPlaying;

    // It plays the recording of this index.
    void Init(std::size_t index, const GhostData& ghost, engine::Handle<IGhostManager> ghostManager,
              engine::Handle<Ghost> master);
    const std::string& ID() const { return id; }
    bool IsMaster() const { return isMaster; }
    float Arrival() const { return arrival; }                        // seconds after the start of the game
    bool InteractionsEnabled() const { return interactionsEnabled; } // it is solid

    void Play();
    void Stop();

    void OnStarted() override;
    void OnDestroyed() override;

private:
    void MakeSeeThrough();
    void MakeSolid();
    void AwaitTrigger();
    void PlayOnce();
    void SetFrame(const float& time);
    void ShowAt(float seconds, bool isDriven);
    void Halt();

    std::string id;
    std::string runOption;
    bool isMaster = false;
    bool interactionsEnabled = false;
    std::vector<GhostRecord> data;
    engine::Handle<IGhostManager> manager;
    engine::Handle<engine::RigidBody> bodyRigidbody;
    float playTimestamp = 0; // the level's time at its start
    float playDelay = 0;
    float arrival = 0;
    engine::Subscription starting, playing, ending, pausing;
};

} // namespace Lotmark
