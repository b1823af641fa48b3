/*
 * Holds back the end of a joint race while news from rivals may still be under way. The first
 * request to complete reaches ForbidMissionCompletion, which stops the clock, tells the others the
 * arrival time and starts WaitForNews. That routine ends in Give, which sets isGiven and completes
 * the mission itself, this time unhindered.
 */
#include "game/multiplayer/missions/JointVerdict.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/missions/MissionBase.h"
#include "framework/networking/Networking.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/GameplayTime.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/player/profile/NetworkingPlayerExtension.h"
#include "game/player/profile/PlayerProperties.h"
#include "game/rewind/recorders/BaseGameRecorder.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Missions::MissionBase;
namespace Networking = Nembrio::Networking;

DESCRIBE(JointVerdict) {
    c.Base<Nembrio::Missions::IMissionComponent>();
}

namespace {

// Until something newer comes from him, he may have arrived before that time on a line that is silent.
bool MayHaveArrivedBefore(double time, const Contestant& rival) {
    if (rival.isLocalPlayer || rival.state != Contestant::State::RACING) return false;
    // A rival without a car can't be waited for.
    auto car = Multiplayer::NetworkingPlayerExtension::Car(rival.player);
    return car && car->Playback().LastSent() < time;
}

} // namespace

bool JointVerdict::IsAwaitedIn(const MissionBase& mission) {
    Ref<JointVerdict> verdict = mission.GetFirstComponent<JointVerdict>();
    return verdict && verdict->waiting.IsRunning();
}

void JointVerdict::Leave() {
    if (Handle<MissionBase> mission = As<MissionBase>(parentMission))
        mission->RemoveComponent(Ref<Nembrio::Missions::IMissionComponent>(this));
}

// Stops the routine, so that Give can't run for a mission that this no longer belongs to.
void JointVerdict::Deinitialize() {
    waiting.Stop();
    confirming.End();
    parentMission = nullptr;
}

// It was added last, so it is asked only once all objectives are met. The clock stands at his time, and
// nothing takes him back behind the finish.
bool JointVerdict::ForbidMissionCompletion() {
    Handle<GameplayTime> clock = GameplayTime::Instance();
    if (isGiven || !clock) return false;
    // Asked again during the wait, it refuses without telling the arrival twice.
    if (waiting.IsRunning()) return true;
    // Paused before TellArrival reads the time, so the time told is the one at which the clock
    // stands.
    clock->PauseGameTime(true);
    if (auto recorder = BaseGameRecorder::Instance()) {
        recorder->ForgetPast();
        recorder->StopRecording();
    }
    TellArrival();
    waiting = Core::TarselHost()->StartRoutine(WaitForNews());
    return true;
}

void JointVerdict::TellArrival() {
    constexpr std::string_view key = MultiplayerMissionManager::MissionFinishTimeProperty;
    // Subscribed before the time is sent, so the echo can't be missed. Once set, isConfirmed stays
    // set.
    confirming = Networking::PlayerPropertyChangedEvent.Add(
        {this, [this](const RoomPlayer& player, const std::string& changed, const auto&) {
             isConfirmed |= changed == key && IsLocal(player);
         }});
    PlayerProperties::SetCustomData(Networking::myPlayer(), key, SharedProperties::ElapsedTime()->Value());
}

Routine JointVerdict::WaitForNews() {
    constexpr double patience = 5;    // seconds
    constexpr double newsTakes = 0.5; // seconds
    // The arrival is on the room's clock, to compare with what cars have sent, but the patience
    // runs on the local one. With an arrival at 200.0, a rival last heard at 199.8 is waited for,
    // and at 200.1 no more.
    const double arrival = Networking::timestamp(), latest = Clock::RealTime() + patience;
    auto mayBeBeaten = [&](const Ref<Contestant>& rival) { return MayHaveArrivedBefore(arrival, *rival); };
    // The contestants are looked at anew in each frame, as they may finish or give up meanwhile.
    while (Clock::RealTime() < latest &&
           (!isConfirmed || std::ranges::any_of(MissionLeaderboard::Contestants(), mayBeBeaten)))
        co_await NextFrame();
    // Added even when the patience has run out, so the wait takes about 5.5 seconds at most.
    co_await RealSeconds(newsTakes);
    Give();
}

void JointVerdict::Give() {
    // Set before Complete, which would else be forbidden again, since the routine is still
    // running.
    isGiven = true;
    if (parentMission && parentMission->IsStarted()) parentMission->Complete();
    // The clock goes on only after completion, so whoever reads the time during it still gets that
    // of the arrival.
    if (Handle<GameplayTime> clock = GameplayTime::Instance()) clock->PauseGameTime(false);
}

} // namespace Lotmark
