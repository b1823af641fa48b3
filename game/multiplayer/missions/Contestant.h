#pragma once

#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"
#include "game/player/profile/RoomPlayer.h"

#include <limits>

namespace engine {
class Sprite;
}

namespace Lotmark {

// One who takes part in a race, and how far he has come. The waypoints write that.
struct Contestant {
    enum class State : std::int32_t { DISCONNECTED = 0, RACING = 1, FINISHED = 2 };

    Contestant() = default;
    explicit Contestant(const RoomPlayer& player);

    RoomPlayer player;          // none for a ghost
    bool isLocalPlayer = false; // also once he has lost the room, where others had other numbers
    std::string name;
    engine::Ref<engine::Sprite> avatar; // may be none
    engine::Handle<engine::Transform> playerTransform;

    engine::Vector3 NextPointPosition;
    float distanceToNextPoint = 0;                                  // metres
    int LastPointIndex = -1;                                        // the waypoint's index + 1000 x its group
    float timeOnLastPoint = std::numeric_limits<float>::infinity(); // seconds, once he has finished
    float arrival = 0; // of a ghost that stands for a medal: when it finishes; 0: at the last waypoint
    State state = State::RACING;
    bool isInMission = true;

    bool IsAheadOf(const Contestant& other) const;

    // The times are those of the level's clock, in seconds.
    void Pass(int pointIndex, const engine::Vector3& nextPoint, float time);
    void Finish(float time);
    void GiveUp();             // who has arrived keeps his place
    void GoBackTo(float time); // with a rewind

private:
    struct Passage {
        float time;
        int pointBefore;
        engine::Vector3 point;
    };
    std::vector<Passage> passages;
};

} // namespace Lotmark
