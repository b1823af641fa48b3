/*
 * Answers questions about a mission from its components and presentation, and leads a run from its
 * reset to its end. Initialize subscribes to the reset, which clears the fields of the run, and to
 * the start of tracking, which begins to follow the end. Completed or Failed then reaches
 * MissionFinishedHandler, which counts stars, shows the end, tells listeners and saves. The
 * subscriptions hold the state of this path: `following` lasts as long as the mission is
 * initialized, `ending` covers the end of a run, and `animationEnd` waits to show the end screen.
 */
#include "game/missions/model/LotmarkMission.h"

#include "engine/render/Sprite.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IUIService.h"
#include "framework/missions/ChallengesComponent.h"
#include "framework/missions/objectives/ComplexObjective.h"
#include "framework/missions/requirements/RequirementsComponent.h"
#include "framework/ui/localization/LocalizedText.h"
#include "game/common/Moment.h"
#include "game/common/util/DebugSwitches.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/model/CustomMissionModule.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/ParkingMissionPresentation.h"
#include "game/missions/objectives/IObjective.h"
#include "game/missions/requirements/AttemptsRequirement.h"
#include "game/missions/requirements/MultiVehiclesRequirement.h"
#include "game/missions/requirements/PlayerCountRequirement.h"
#include "game/missions/requirements/ProgressRequirements.h"
#include "game/missions/requirements/VehicleRequirements.h"
#include "game/missions/scoring/ComfortPoints.h"
#include "game/screens/menus/UIEndgameScreen.h"
#include "game/services/analytics/GameReporter.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark {

using namespace engine;

using namespace Nembrio::Missions;
using Nembrio::Log;

// The fields of the present run, such as failCase and pedestriansHit, are not described here;
// BeginRun sets those two.
DESCRIBE(LotmarkMission) {
    c.Base<MissionBase>().FIELD(defaultVehicle).FIELD(levelData).FIELD(timeRewindEnabled);
    c.FIELD(localTrafficEnabled).FIELD(localPedestriansEnabled).FIELD(maxActiveLocalPedestrians);
    c.FIELD(missionID).FIELD(type).FIELD(iconResourcesPath).FIELD(symbolResourcesPath);
    c.FIELD(missionTargetToDisplay);
}
DESCRIBE(SingleplayerMission) {
    c.Base<LotmarkMission>();
}
DESCRIBE(MultiplayerMission) {
    c.Base<LotmarkMission>();
}

namespace {

constexpr const char* noPresentation = "no presentation in mission!!!11oneoneoneeleven";

// Calls a getter on the mission's first component of the kind Holder. The type of the list is
// worked out inside decltype, which evaluates nothing, so a null holder is not touched before the
// check. The caller gets its own list, empty without the component, and can loop over it untested.
template <class Holder, class Getter>
auto ListOf(const LotmarkMission& mission, const char* kind, Getter get) {
    Ref<Holder> holder = mission.GetFirstComponent<Holder>();
    using List = std::decay_t<decltype((*holder.*get)())>;
    if (!holder) Log::WarningFormat("No {0} component on mission {1}", kind, mission.Identifier());
    return holder ? (*holder.*get)() : List();
}

Handle<OrbitingFollowCamera::EndGameAnimation> FindEndAnimation() {
    // Null without a camera; MissionFinishedHandler then shows the end screen directly.
    return PlayersCar::Camera() ? PlayersCar::Camera()->EndGameAnimation() : nullptr;
}

} // namespace

// Unlike ListOf it gives no warning, since lacking a requirement is an ordinary answer: several
// checks below take null as "nothing is asked".
template <class T>
Ref<T> LotmarkMission::FirstRequirement() const {
    Ref<RequirementsComponent> holder = GetFirstComponent<RequirementsComponent>();
    return holder ? holder->GetFirstRequirement<T>() : nullptr;
}

LotmarkMission::List<ObjectiveBase> LotmarkMission::Objectives() const {
    return ListOf<ObjectivesComponent>(*this, "objectives", &ObjectivesComponent::Objectives);
}

LotmarkMission::List<RequirementBase> LotmarkMission::Requirements() const {
    return ListOf<RequirementsComponent>(*this, "requirements", &RequirementsComponent::Requirements);
}

LotmarkMission::List<RewardBase> LotmarkMission::Rewards() const {
    return ListOf<RewardsComponent>(*this, "rewards", &RewardsComponent::Rewards);
}

LotmarkMission::List<ChallengeBase> LotmarkMission::Challenges() const {
    return ListOf<ChallengesComponent>(*this, "challenges",
                                       &ChallengesComponent::GetChallenges<ChallengeBase>);
}

Ref<IObjective> LotmarkMission::GetIObjectiveFromObjectives(const List<ObjectiveBase>& objectives) {
    for (const Ref<ObjectiveBase>& objective : objectives) {
        // An objective is tried as the scoring one before it is opened as a group, so a group that
        // scores by itself is returned whole. An empty list gives null.
        if (Ref<IObjective> scoring = As<IObjective>(objective)) return scoring;
        if (Ref<ObjectivesGroup> group = As<ObjectivesGroup>(objective))
            return GetIObjectiveFromObjectives(group->subobjectives);
    }
    return nullptr;
}

std::string LotmarkMission::Title() const {
    auto shown = GetPresentation<ParkingMissionPresentation>();
    return shown ? shown->title : noPresentation;
}

std::string LotmarkMission::Description() const {
    auto shown = GetPresentation<ParkingMissionPresentation>();
    return shown ? shown->description : noPresentation;
}

std::string LotmarkMission::TranslatedTitle() const {
    auto text = Make<Nembrio::Localization::LocalizedText>(Title());
    // The text behind the key can show the mission's number as its parameter 0.
    text->SetRawStringParameter(0, std::to_string(missionID));
    return text->Value();
}

Color LotmarkMission::MissionColor() const {
    auto shown = GetPresentation<ParkingMissionPresentation>();
    return shown ? shown->color : Color{0, 1, 0, 1};
}

Ref<Sprite> LotmarkMission::Icon() const {
    Ref<Sprite> own = iconResourcesPath.empty() ? nullptr : resources.Load<Sprite>(iconResourcesPath);
    // Falls back to the symbol both when no path is set and when the load gives nothing.
    return own ? own : Symbol();
}

Ref<Sprite> LotmarkMission::Symbol() const {
    return symbolResourcesPath.empty() ? LevelsConfigHelper::Current().config->DefaultSymbol()
                                       : resources.Load<Sprite>(symbolResourcesPath);
}

bool LotmarkMission::IsMultiVehicle() const {
    return bool(FirstRequirement<MultiVehiclesRequirement>());
}

bool LotmarkMission::IsMultiplayer() const {
    // The requirement only has to be there; whether it is met plays no part. The same holds for
    // the checks before and after this one.
    return bool(FirstRequirement<PlayerCountRequirement>());
}

bool LotmarkMission::IsTimeTrial() const {
    return bool(FirstRequirement<AttemptsRequirement>());
}

bool LotmarkMission::IsUnlocked() {
    Ref<RequirementsComponent> holder = GetFirstComponent<RequirementsComponent>();
    if (holder && !allowRepeating && data->AllStars()) return false;
    auto locks = [](const Ref<RequirementBase>& requirement) {
        // Only an obligatory requirement can lock the marker. With one obligatory requirement met
        // and an ordinary one unmet, the mission is still open. The cast is dynamic because being
        // obligatory is a separate interface.
        return dynamic_cast<IObligatoryRequirement*>(requirement.Get()) && !requirement->CurrentMetStatus();
    };
    bool isOpen = !holder || std::ranges::none_of(holder->Requirements(), locks);
    // Asking has an effect: the presentation is locked or unlocked to match the answer.
    if (presentation) isOpen ? presentation->Unlock() : presentation->Lock();
    return isOpen;
}

bool LotmarkMission::CanBeStarted() {
    if (DebugSwitches::ignoreMissionsRequirements) return true;
    // The exchange runs first, so the override is spent even if the mission would have passed
    // without it. With the debug switch on, this line is not reached and the override stays for
    // later.
    return std::exchange(overrideRequirements, false) || (CheckAttempts() && MissionBase::CanBeStarted());
}

bool LotmarkMission::AreRequirementsCompleted() {
    if (DebugSwitches::ignoreMissionsRequirements) return true;
    Ref<RequirementsComponent> holder = GetFirstComponent<RequirementsComponent>();
    // Shares the override with CanBeStarted: set once and followed by both checks, it helps only
    // the one that comes first.
    return std::exchange(overrideRequirements, false) || !holder || holder->AreRequirementsMet();
}

bool LotmarkMission::AreObjectivesCompleted() const {
    // A mission without an objectives component has nothing left to fulfil and counts as done
    // whatever its status.
    return IsCompleted() || !GetFirstComponent<ObjectivesComponent>();
}

std::string LotmarkMission::FailedObjective() const {
    Ref<ObjectivesComponent> holder = GetFirstComponent<ObjectivesComponent>();
    if (!holder) return "";
    // Goes to the component itself, because Objectives() of this class returns a new list at each
    // call, and the end of one copy cannot be compared with a place in another.
    auto failed = std::ranges::find_if(holder->Objectives(), &ObjectiveBase::HasFailed);
    return failed == holder->Objectives().end() ? "" : (*failed)->Identifier();
}

bool LotmarkMission::CheckAttempts() const {
    auto attempts = FirstRequirement<AttemptsRequirement>();
    return !attempts || attempts->IsMet();
}

bool LotmarkMission::AreVehicleRequirementsMet() {
    // A requirement on the vehicle decides alone; the slots are looked at only without one. The
    // required vehicles are checked anew before IsMet is asked.
    if (auto cars = FirstRequirement<VehicleRequirement>()) {
        cars->CheckRequiredVehicles();
        return cars->IsMet();
    }
    auto slots = FirstRequirement<MultiVehiclesRequirement>();
    return !slots || slots->IsSlotMet(slots->FirstFreeSlot());
}

bool LotmarkMission::AreMultiVehicleRequirementsMet(int slot) const {
    auto slots = FirstRequirement<MultiVehiclesRequirement>();
    return !slots || slots->IsSlotMet(slot);
}

bool LotmarkMission::AreCarTypeRequirementsMet() {
    auto types = FirstRequirement<CarTypeRequirement>();
    if (types) types->CheckCurrentType("");
    return !types || types->IsMet();
}

void LotmarkMission::AddAttempt() {
    if (auto attempts = FirstRequirement<AttemptsRequirement>()) attempts->AddAttempt();
}

void LotmarkMission::AbandonMission() {
    // Set before Fail, so that whoever hears of the failure can already tell giving up from
    // losing.
    IsAbandoned = true;
    if (IsStarted()) StartTracking(); // so that its end is seen to
    Fail();
}

bool LotmarkMission::Restart() {
    pedestriansHit = 0;
    failCase = "restart";
    // Dropped before Fail, so that this failure does not reach MissionFinishedHandler: no end
    // screen, no MissionFinished, no save from there. The reason above is set before it for those
    // who still listen.
    ending.clear();
    Analytics::GameReporter::LoadedMissionReset();
    Fail();
    // Subscribes again for the coming run, now that the failure has passed.
    FollowEnd();
    // An end screen still waiting for the animation of the former run would otherwise open in the
    // new one.
    animationEnd.End();
    if (CanBeStarted()) {
        Start();
        return true;
    }
    // The failure went by unheard, so the handler is called by hand to give the mission a proper
    // end.
    MissionFinishedHandler(*this);
    return false;
}

void LotmarkMission::Interrupt() {
    // Stands before the check, because a mission that has just ended is no longer started but may
    // still wait for its animation.
    animationEnd.End();
    if (!IsStarted()) return;
    // The status is written directly instead of through Fail, which would raise the event and
    // bring the end screen and the save. The started challenges are closed in the same way.
    data->status = MissionStatus::Failed;
    for (const auto& holder : GetComponents<ChallengesComponent>()) {
        for (const Ref<ChallengeBase>& challenge : holder->GetChallenges<ChallengeBase>()) {
            if (challenge->IsStarted()) challenge->GetData().status = MissionStatus::Failed;
        }
    }
    StopTracking();
}

void LotmarkMission::ShowEndScreen() {
    // Ends the wait, so that the animation finishing again does not open the screen a second time.
    animationEnd.End();
    if (LevelsConfigHelper::LoadedMission().Get() != this) return; // its level has been left meanwhile
    auto screens = Core::UI()->GetWindows<UIEndgameScreen>();
    // Without an end screen the player would be stuck in a finished level, so during gameplay he
    // is taken back to level 0.
    if (screens.empty()) {
        if (Moment::isGameplay) GameplayCommands::LeaveMissionAndLoadLevel0();
        return;
    }
    screens.front()->SetMissionData(Ref<LotmarkMission>(this));
    screens.front()->Show();
}

void LotmarkMission::Initialize() {
    // A second call would subscribe both handlers twice.
    if (IsInitialized()) return;
    MissionBase::Initialize();
    // A record that still says "started" comes from a run that was cut off, and is closed here
    // before anything can follow it.
    Interrupt();
    following.push_back(Resets.Add({this, &LotmarkMission::BeginRun}));
    following.push_back(StartedTracking.Add({this, &LotmarkMission::StartTrackingObjectives}));
}

void LotmarkMission::Deinitialize() {
    MissionBase::Deinitialize();
    // Without this the events could still call into a mission that has been taken down.
    following.clear();
    ending.clear();
    animationEnd.End();
}

void LotmarkMission::BeginRun(IMission&) {
    IsAbandoned = false;
    failCase = noFail;
    pedestriansHit = 0;
    // The points exist only where there is an instance of them, and in the open world they are
    // left as they are.
    if (ComfortPoints::Instance() && !Moment::isOpenWorld) ComfortPoints::Instance()->ResetAllPoints();
}

void LotmarkMission::StartTrackingObjectives(IMission&) {
    // Raised first, so that those who subscribe to the end in answer to it come before the
    // mission's own handler.
    ObjectivesTrackingStarted.Raise();
    FollowEnd();
}

// Behind the components, so that the pay and the challenges are settled when it hears of the end.
void LotmarkMission::FollowEnd() {
    // Called when tracking starts and again by Restart; clearing first keeps the handler from
    // running twice for one end.
    ending.clear();
    for (auto* end : {&Completed, &Failed})
        ending.push_back(end->Add({this, &LotmarkMission::MissionFinishedHandler}));
    ending.push_back(Moment::WentBack.Add({this, &LotmarkMission::ReopenChallenges}));
}

// What was lost after the moment to which a rewind has led can be won again, and what was lost before fails
// anew.
void LotmarkMission::ReopenChallenges() {
    // Looks for the component first, since Challenges() would log a warning at each rewind of a
    // mission that has none.
    if (!IsStarted() || !GetFirstComponent<ChallengesComponent>()) return;
    for (const Ref<ChallengeBase>& challenge : Challenges()) challenge->Reopen();
}

void LotmarkMission::MissionFinishedHandler(IMission&) {
    // The stars are counted before the screen or a listener can read them.
    CountStars();
    if (auto animation = FindEndAnimation()) {
        // Subscribed before Play, so that an animation that finishes at once is not missed. The
        // new subscription takes the place of an earlier one.
        animationEnd = animation->AnimationFinished.Add({this, &LotmarkMission::ShowEndScreen});
        animation->Play(FailedObjective());
    } else {
        ShowEndScreen();
    }
    // With an animation this comes before the end screen, without one after it; listeners must not
    // rely on the screen being there.
    MissionFinished.Raise(*this);
    // Raises the counter before the save below, so that the win and its count are written
    // together.
    ReportMissionCompleted();
    // The pay is saved at once, and must not outlast the record that it was paid.
    Core::Data()->SaveAllImmediately();
    Log::InfoFormat("Finished mission: {0}, completed: {1}, stars: {2}", Identifier(),
                    ClassOf<MissionStatus>().FindMember(int(Status()))->name, data->starCount);
}

void LotmarkMission::CountStars() {
    // A run that did not reach its objectives leaves starCount as it was, and so does a mission
    // without challenges.
    if (!AreObjectivesCompleted() || !GetFirstComponent<ChallengesComponent>()) return;
    auto won = std::ranges::count_if(
        Challenges(), [](const Ref<ChallengeBase>& challenge) { return challenge->IsCompleted(); });
    // One star for the objectives and one for each challenge won, up to mostStars: none won gives
    // 1, two won give 3 if the limit allows it.
    data->starCount = std::min(1 + int(won), LotmarkMissionData::mostStars);
}

void LotmarkMission::ReportMissionCompleted() {
    // The handler runs after lost runs too, and those are not counted.
    if (!IsCompleted()) return;
    // Being generated is asked first: a multiplayer mission that is not generated adds to the
    // career count, a generated one to the multiplayer count, and any other generated one to the
    // quick jobs. Each win raises exactly one of the three.
    auto count = !IsGenerated()    ? CustomMissionModule::CareerMissionsFinishedCount()
                 : IsMultiplayer() ? CustomMissionModule::MultiplayerMissionsFinishedCount()
                                   : CustomMissionModule::QuickJobsFinishedCount();
    count->SetValue(count->Value() + 1);
}

} // namespace Lotmark
