/*
 * Carries one tier through loading, starting, completing and failing. Initialize binds the saved
 * record and then the components, and is needed before anything that asks for the parent
 * achievement. Complete checks the tier before this one as well as the objectives; Achievement
 * listens to the event it raises and calls Complete on the next tier.
 */
#include "framework/missions/achievements/AchievementTierBase.h"

#include "framework/missions/achievements/Achievement.h"

namespace Nembrio::Missions::Achievements {

using namespace engine;

DESCRIBE(AchievementTierData) {
    c.Base<StatusData>();
}
DESCRIBE(AchievementTierBase) {
    c.Base<IMission>().FIELD(presentation).FIELD(objectivesComponent).FIELD(rewardsComponent);
}
DESCRIBE(BasicAchievementTier) {
    c.Base<AchievementTierBase>();
}

void AchievementTierBase::Initialize() {
    if (isInitialized) return;
    // Bound first, so that the components are initialised when the tier already has its saved
    // record.
    saved.Bind(*this);
    objectivesComponent->Initialize(*this);
    rewardsComponent->Initialize(*this);
    isInitialized = true;
}

void AchievementTierBase::Initialize(Achievement& achievement, int index) {
    if (isInitialized) return;
    // The parent has to be set before the other Initialize, which builds the save key from it.
    parentAchievement = &achievement;
    indexInAchievement = index;
    Initialize();
}

void AchievementTierBase::Deinitialize() {
    // A second call, or one without Initialize, does nothing.
    if (!std::exchange(isInitialized, false)) return;
    StopTracking();
    saved.Release();
    objectivesComponent->Deinitialize();
    rewardsComponent->Deinitialize();
}

std::string AchievementTierBase::GetPropertyKey() const {
    // Tier "Gold" of achievement "Hunter" saves under "AchievementHunterTierGold"; renaming either
    // one makes it look under another key.
    return "Achievement" + parentAchievement->Identifier() + "Tier" + Identifier();
}

void AchievementTierBase::StartTracking() {
    if (!IsCompleted()) IMission::StartTracking();
}

bool AchievementTierBase::CanBeCompleted() {
    Ref<AchievementTierBase> previous = parentAchievement->GetTier(indexInAchievement - 1);
    // The first tier has no previous one and depends on its objectives alone.
    return IsStarted() && (!previous || previous->IsCompleted()) &&
           !objectivesComponent->ForbidMissionCompletion();
}

bool AchievementTierBase::Start() {
    if (!CanBeStarted()) return false;
    // Merely warns: unlike a RepeatableMission, the tier doesn't begin to track by itself.
    if (!IsTracking()) WarnOfUntrackedStart();
    Reset();
    SetStatus(MissionStatus::Started);
    LogStart();
    Started.Raise(*this);
    return true;
}

bool AchievementTierBase::Complete() {
    TrackToComplete();
    if (!CanBeCompleted()) return false;
    SetStatus(MissionStatus::Completed);
    LogThat("has been completed.");
    Completed.Raise(*this);
    return true;
}

bool AchievementTierBase::Fail() {
    if (!IsStarted()) return false;
    // Raised before Reset, so handlers can still read the lost attempt. The Failed status isn't
    // set here.
    Failed.Raise(*this);
    Reset();
    return true;
}

} // namespace Nembrio::Missions::Achievements
