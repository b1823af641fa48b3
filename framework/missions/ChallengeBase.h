/*
 * Declares goals that live inside a mission, the alias that gives them a typed record, and a plain
 * kind ready for use. A challenge is an IMission itself, so its objectives and rewards components
 * attach to it just as they would to a mission. Initialize() loads the record and these
 * components; the overload with a mission does so too and then follows that mission's events.
 */
#pragma once

#include "framework/missions/Presentations.h"
#include "framework/missions/RepeatableMission.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "framework/missions/rewards/RewardsComponent.h"

namespace Nembrio::Missions {

// An optional goal inside a mission, with objectives and rewards of its own. It starts with its mission and
// is decided when that ends, at the latest. Derive from Challenge<T>.
class ChallengeBase : public RepeatableMission {
    DESCRIBED(ChallengeBase)

public:
    using Record = ChallengeData;
    static constexpr const char* RecordKind = "challenge";
    using RepeatableMission::RepeatableMission;

    // While false, the challenge can be completed with the mission still running, as soon as its
    // objectives allow it.
    bool requiresMissionCompletion = false;
    // Read only in Initialize(IMission&), so a later change does nothing until that is called
    // again.
    bool resetsWithMission = false;
    engine::Ref<IChallengePresentation> presentation;
    // Neither component may be null: Initialize, Deinitialize and IsValid use both without a
    // check.
    engine::Ref<ObjectivesComponent> objectivesComponent = engine::Make<ObjectivesComponent>();
    engine::Ref<RewardsComponent> rewardsComponent = engine::Make<RewardsComponent>();

    void Initialize() override;
    void Initialize(IMission& mission);
    void Deinitialize() override;
    bool IsValid() const override { return objectivesComponent->IsValid() && rewardsComponent->IsValid(); }
    std::string GetPropertyKey() const final;
    ChallengeData& GetData() const override = 0;
    virtual void SetData(engine::Ref<ChallengeData> record) = 0;
    const auto& DataProperty() const { return saved.GetProperty(); }

    bool CanBeCompleted() override;

    template <class T>
    engine::Ref<T> GetPresentation() const {
        return engine::As<T>(presentation);
    }

protected:
    const char* Noun() const final { return "Challenge"; }
    void Announce(const engine::Event<IMission&>& event, const std::function<void()>& log) final;

    // Null before Initialize(IMission&) and after Deinitialize; without it CanBeCompleted is
    // false.
    engine::Handle<IMission> parentMission;

private:
    void StartWithMission();
    void Decide();

    SavedRecord<ChallengeData> saved;
    // Clearing this list is how the challenge stops listening to its mission.
    std::vector<engine::Subscription> following;
};

template <class T>
using Challenge = WithRecord<ChallengeBase, T>;

// A challenge that saves nothing more.
class BasicChallenge : public Challenge<ChallengeData> {
    DESCRIBED(BasicChallenge)

public:
    using WithRecord::WithRecord;
};

} // namespace Nembrio::Missions
