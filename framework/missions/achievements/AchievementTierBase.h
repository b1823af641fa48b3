/*
 * Declares a tier as a mission with objectives and rewards that belongs to an achievement and
 * completes once. AchievementTierBase has the behaviour but leaves its record abstract;
 * AchievementTier<T> adds a record of class T through WithRecord. The achievement initialises a
 * tier with itself and the tier's index, which decide the save key and the tier that must be
 * completed before it.
 */
#pragma once

#include "framework/missions/Presentations.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "framework/missions/rewards/RewardsComponent.h"

namespace Nembrio::Missions::Achievements {

// Achievement.h includes this header, so the class can only be declared here.
class Achievement;

// What a tier saves.
class AchievementTierData : public StatusData {
    DESCRIBED(AchievementTierData)
};

// One step of an achievement. It completes only after the one before it, and a failure merely starts it over.
// Derive from AchievementTier<T>.
class AchievementTierBase : public IMission {
    DESCRIBED(AchievementTierBase)

public:
    using Record = AchievementTierData;
    // WithRecord puts this into its message when a save hands over a record of the wrong class.
    static constexpr const char* RecordKind = "achievement tier";
    using IMission::IMission;

    engine::Ref<IAchievementTierPresentation> presentation;
    // Both components are made at once, as validation and Initialize use them without asking
    // whether they exist.
    engine::Ref<ObjectivesComponent> objectivesComponent = engine::Make<ObjectivesComponent>();
    engine::Ref<RewardsComponent> rewardsComponent = engine::Make<RewardsComponent>();

    // Relies on the parent achievement being set; the overload below sets it and then calls this
    // one.
    void Initialize() override;
    void Initialize(Achievement& achievement, int index);
    void Deinitialize() override;
    bool IsValid() const override { return objectivesComponent->IsValid() && rewardsComponent->IsValid(); }
    std::string GetPropertyKey() const override;
    AchievementTierData& GetData() const override = 0;
    virtual void SetData(engine::Ref<AchievementTierData> record) = 0;
    // None until Initialize has bound the record.
    const auto& DataProperty() const { return saved.GetProperty(); }
    int IndexInAchievement() const { return indexInAchievement; }

    // A tier keeps no count of completions; the status is enough, since a completed tier can't be
    // started again.
    bool WasCompleted() const override { return IsCompleted(); }
    void StartTracking() override;
    bool CanBeStarted() override { return !IsStarted() && !IsCompleted(); }
    bool CanBeCompleted() override;
    bool Start() override;
    bool Complete() override;
    bool Fail() override;

private:
    const char* Noun() const override { return "Achievement tier"; }

    engine::Handle<Achievement> parentAchievement;
    // Counts from 0; the tier at this index minus one has to be completed first.
    int indexInAchievement = 0;
    SavedRecord<AchievementTierData> saved;
};

// T has to be AchievementTierData or derive from it, because GetData overrides the base's with a
// T& as its result.
template <class T>
using AchievementTier = WithRecord<AchievementTierBase, T>;

// A tier that saves nothing more.
class BasicAchievementTier : public AchievementTier<AchievementTierData> {
    DESCRIBED(BasicAchievementTier)
};

} // namespace Nembrio::Missions::Achievements
