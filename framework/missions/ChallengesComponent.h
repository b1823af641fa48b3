/*
 * Declares the component through which a mission owns its challenges, which can be looked up by
 * identifier or by kind.
 */
#pragma once

#include "framework/missions/ChallengeBase.h"

namespace Nembrio::Missions {

// Holds the challenges of a mission and ties them to it.
class ChallengesComponent : public IMissionComponent {
    DESCRIBED(ChallengesComponent)

public:
    void Initialize(IMission& mission) override;
    void Deinitialize() override;
    bool IsValid() const final { return AreValid(Title("Challenges component"), challenges); }

    void AddChallenge(engine::Ref<ChallengeBase> challenge);
    // Null if no challenge has this identifier; if several do, the first in the list is returned.
    engine::Ref<ChallengeBase> GetChallenge(std::string_view challengeIdentifier) const;
    template <class T>
    engine::Ref<T> GetFirstChallenge() const {
        return FirstOfKind<T>(challenges);
    }
    template <class T>
    std::vector<engine::Ref<T>> GetChallenges() const {
        return AllOfKind<T>(challenges);
    }

private:
    // OnUpdatedExternally calls this only while the component is initialised, so parentMission can
    // be used without a check.
    void TakeNewParts() override;

    std::vector<engine::Ref<ChallengeBase>> challenges;
};

} // namespace Nembrio::Missions
