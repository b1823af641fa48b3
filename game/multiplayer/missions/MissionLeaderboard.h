#pragma once

#include "engine/base/Event.h"
#include "framework/networking/NetworkingTypes.h"
#include "game/multiplayer/missions/Contestant.h"

namespace engine {
class Collider;
}

namespace Lotmark {

class GhostRaceObjective;
class LotmarkMission;
class MissionPosition;

// Knows who races in the loaded mission, players or ghosts, and shows their order on the HUD.
class MissionLeaderboard final : public engine::Component {
    DESCRIBED(MissionLeaderboard)

public:
    using List = std::vector<engine::Ref<Contestant>>;

    inline static engine::Event<> ContestantFinished, ContestantLeft; // a player

    engine::Handle<engine::SceneObject> container;          // shown in a race of two or more
    std::vector<engine::Handle<MissionPosition>> positions; // the leader's first
    std::vector<engine::Ref<engine::Sprite>> states;        // by Contestant::State; none shows no icon

    static List& Contestants() { return contestants; } // in the order of the last frame of the race
    static bool HasContestants() { return isRace || !contestants.empty(); }        // or will have
    static engine::Ref<Contestant> ContestantOf(const engine::Collider& collider); // may be none
    static void FinishGhost(Contestant& ghost);      // it has touched the last waypoint, or its time has come
    static void TellProgress(const Contestant& own); // to those who race with him
    static List OrderContestantsByPlace(List list);
    static float RaceTime();         // seconds on the level's clock
    static int PlaceOfLocalPlayer(); // from 0; -1 when he is not among them

    int CurrentPosition() const { return currentPosition; } // the local player's row

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override { Forget(); }

private:
    // What a row shows.
    struct Shown {
        const Contestant* contestant = nullptr; // only compared
        Contestant::State state = {};
        bool isInMission = true;
        bool operator==(const Shown&) const = default;
    };

    void Forget();
    void HandleLevelPreload();
    void CollectContestants();
    void HandleMissionStatus();
    void HandlePlayerGone();
    void NoteQuitter(Contestant&);
    void TellLastRacer() const;
    static void FollowTold(Contestant& contestant, const Nembrio::Networking::Value& progress);
    void HandlePlayerPropertyChanged(const RoomPlayer& player, const std::string& key,
                                     const Nembrio::Networking::Value& value);
    void ShowPlaces();

    inline static List contestants;
    inline static engine::Handle<GhostRaceObjective> ghostRaceObjective; // of the loaded mission; may be none
    inline static bool isRace = false;

    engine::Handle<LotmarkMission> currentMission;
    std::vector<engine::Subscription> following;
    std::vector<Shown> shown;
    int currentPosition = 0;
    bool isTracking = false;
};

} // namespace Lotmark
