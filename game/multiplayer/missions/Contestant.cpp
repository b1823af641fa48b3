/*
 * Records how far a contestant has come in a race and ranks him against another. Pass keeps the
 * progress it replaces, so that GoBackTo can undo it after a rewind, while Finish sets the time
 * that IsAheadOf compares first.
 */
#include "game/multiplayer/missions/Contestant.h"

#include "game/player/profile/NetworkingPlayerExtension.h"
#include "game/player/profile/PlayerProperties.h"

namespace Lotmark {

using namespace engine;

Contestant::Contestant(const RoomPlayer& player)
    : player(player), isLocalPlayer(player && IsLocal(player)),
      name(Multiplayer::NetworkingPlayerExtension::PlayerName(player)),
      avatar(PlayerProperties::GetAvatar(player)) {}

// All games name the same winner, so equal times go by the seat in the room.
bool Contestant::IsAheadOf(const Contestant& other) const {
    // If seats 2 and 3 both finish at 61.5 seconds, seat 2 is ahead.
    if (player && other.player && state == State::FINISHED && other.state == State::FINISHED)
        return std::pair(timeOnLastPoint, player->actorID()) <
               std::pair(other.timeOnLastPoint, other.player->actorID());
    // The indices are swapped between the sides because a higher one is better, while a lower time
    // and distance are. Whoever has not finished has an infinite time and comes after those who
    // have; between two such, index 2003 beats 1009.
    return std::tie(timeOnLastPoint, other.LastPointIndex, distanceToNextPoint) <
           std::tie(other.timeOnLastPoint, LastPointIndex, other.distanceToNextPoint);
}

void Contestant::Pass(int pointIndex, const Vector3& nextPoint, float time) {
    passages.push_back(
        {time, std::exchange(LastPointIndex, pointIndex), std::exchange(NextPointPosition, nextPoint)});
}

void Contestant::Finish(float time) {
    state = State::FINISHED;
    timeOnLastPoint = time;
}

void Contestant::GiveUp() {
    if (state == State::RACING) state = State::DISCONNECTED;
}

void Contestant::GoBackTo(float time) {
    // With passages at 10, 20 and 30 seconds, going back to 20 undoes only the last and restores
    // the point that was next before it.
    for (; !passages.empty() && passages.back().time > time; passages.pop_back()) {
        LastPointIndex = passages.back().pointBefore;
        NextPointPosition = passages.back().point;
    }
    const bool isAhead = state == State::FINISHED && timeOnLastPoint > time;
    if (player || !isAhead) return; // those of a room have clocks of their own
    state = State::RACING;
    // Infinity ranks the ghost among those still racing again.
    timeOnLastPoint = std::numeric_limits<float>::infinity();
}

} // namespace Lotmark
