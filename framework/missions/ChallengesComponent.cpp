/*
 * Hands the mission on to each challenge in the list and lets go of it again. A set parentMission
 * is also the mark of being initialised, so it decides whether a new challenge is attached at once
 * or waits for Initialize.
 */
#include "framework/missions/ChallengesComponent.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(ChallengesComponent) {
    c.Base<IMissionComponent>().FIELD(challenges);
}

void ChallengesComponent::Initialize(IMission& mission) {
    if (IsInitialized()) return;
    parentMission = &mission;
    for (const Ref<ChallengeBase>& challenge : challenges) challenge->Initialize(mission);
}

void ChallengesComponent::Deinitialize() {
    for (const Ref<ChallengeBase>& challenge : challenges) challenge->Deinitialize();
    parentMission = nullptr;
}

void ChallengesComponent::AddChallenge(Ref<ChallengeBase> challenge) {
    challenges.push_back(challenge);
    if (IsInitialized()) challenge->Initialize(*parentMission);
}

void ChallengesComponent::TakeNewParts() {
    for (const Ref<ChallengeBase>& challenge : challenges) {
        // Challenges that are already attached keep their subscriptions and progress.
        if (challenge->IsInitialized()) continue;
        challenge->Initialize(*parentMission);
        // StartedTracking was raised before this challenge could subscribe, so it has to be told
        // directly.
        if (parentMission->IsTracking()) challenge->StartTracking();
    }
}

Ref<ChallengeBase> ChallengesComponent::GetChallenge(std::string_view challengeIdentifier) const {
    auto found = std::ranges::find(
        challenges, challengeIdentifier,
        [](const auto& challenge) -> auto& { return challenge->Identifier(); });
    return found == challenges.end() ? nullptr : *found;
}

} // namespace Nembrio::Missions
