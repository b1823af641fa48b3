#pragma once

#include "engine/base/Event.h"
#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"

#include <limits>

namespace Nembrio::Networking {
class IPlayer;
}

namespace Lotmark {

class GhostRaceObjective;

// One who takes part in a race, and how far he has come. The waypoints write that.
struct Contestant {
    enum class State : std::int32_t { DISCONNECTED = 0, RACING = 1, FINISHED = 2 };

    engine::Ref<Nembrio::Networking::IPlayer> player; // none for a ghost
    std::string name;
    engine::Handle<engine::Transform> playerTransform;
    engine::Vector3 NextPointPosition;
    int LastPointIndex = -1;                                        // the waypoint's index + 1000 x its group
    float timeOnLastPoint = std::numeric_limits<float>::infinity(); // seconds, once he has finished
    State state = State::RACING;
};

// Knows who races in the loaded mission. It stands in the scene of a race.
class MissionLeaderboard : public engine::Component {
    DESCRIBED(MissionLeaderboard)

public:
    inline static engine::Event<Contestant&> GhostFinished;

    static std::vector<engine::Ref<Contestant>>& Contestants() { return contestants; }
    static engine::Ref<Contestant> ContestantOf(const engine::Collider& collider); // may be none
    static void FinishGhost(Contestant& ghost); // it has touched the last waypoint
    static bool HasContestants() { return ghostRaceObjective || !contestants.empty(); } // or will have

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void HandleLevelPreload();
    void CollectGhostRace();

    inline static engine::Handle<GhostRaceObjective> ghostRaceObjective; // of the loaded mission; may be none
    inline static std::vector<engine::Ref<Contestant>> contestants;
};

} // namespace Lotmark
