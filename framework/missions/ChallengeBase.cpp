/*
 * Ties a challenge to the events of its mission. The mission's start starts it, the mission's
 * completion makes Decide choose between Complete and Fail, and the mission's failure fails it.
 * Initialize(IMission&) sets the parent, loads the record through Initialize() and then
 * subscribes; Deinitialize takes all of that back.
 */
#include "framework/missions/ChallengeBase.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(ChallengeBase) {
    c.Base<RepeatableMission>().FIELD(requiresMissionCompletion).FIELD(resetsWithMission).FIELD(presentation);
    c.FIELD(objectivesComponent).FIELD(rewardsComponent);
}
DESCRIBE(BasicChallenge) {
    c.Base<ChallengeBase>();
}

void ChallengeBase::Initialize() {
    if (isInitialized) return;
    saved.Bind(*this);
    objectivesComponent->Initialize(*this);
    rewardsComponent->Initialize(*this);
    isInitialized = true;
}

void ChallengeBase::Initialize(IMission& mission) {
    // The parent comes first because GetPropertyKey gives a different key without it.
    parentMission = &mission;
    Initialize();
    // Dropping the old subscriptions keeps a second call from answering each event twice.
    following.clear();
    auto follow = [this](engine::Event<IMission&>& event, auto step) {
        following.push_back(event.Add({this, [this, step](IMission&) { (this->*step)(); }}));
    };
    if (resetsWithMission) follow(mission.Resets, &ChallengeBase::Reset);
    follow(mission.StartedTracking, &ChallengeBase::StartTracking);
    follow(mission.StoppedTracking, &ChallengeBase::StopTracking);
    follow(mission.Started, &ChallengeBase::StartWithMission);
    follow(mission.Completed, &ChallengeBase::Decide);
    follow(mission.Failed, &ChallengeBase::Fail);
}

void ChallengeBase::Deinitialize() {
    if (!std::exchange(isInitialized, false)) return;
    objectivesComponent->Deinitialize();
    rewardsComponent->Deinitialize();
    following.clear();
    parentMission = nullptr;
    saved.Release();
}

std::string ChallengeBase::GetPropertyKey() const {
    // Challenge "C1" of mission "M1" gets "MissionM1ChallengeC1"; without a parent it gets
    // "challenge_C1".
    return (parentMission ? parentMission->GetPropertyKey() + "Challenge" : "challenge_") + Identifier();
}

bool ChallengeBase::CanBeCompleted() {
    if (!IsStarted() || !parentMission) return false;
    if (requiresMissionCompletion && !parentMission->IsCompleted()) return false;
    return !objectivesComponent->ForbidMissionCompletion();
}

void ChallengeBase::Announce(const engine::Event<IMission&>& event, const std::function<void()>& log) {
    // Logs before the handlers run, the reverse of MissionBase::Announce, so the challenge's line
    // stands ahead of what its handlers log.
    log();
    event.Raise(*this);
}

// A mission that ends inside its own start says "started" last. Nothing would end the challenge then.
void ChallengeBase::StartWithMission() {
    if (IsCompleted() && !allowRepeating) return; // it is won for good, which is no error
    Start();
    if (parentMission->IsCompleted()) Decide();
    if (parentMission->IsFailed()) Fail();
}

void ChallengeBase::Decide() {
    // Once the mission is completed nothing may stay open, so whatever CanBeCompleted refuses goes
    // to Fail.
    CanBeCompleted() ? Complete() : Fail();
}

} // namespace Nembrio::Missions
