/*
 * Follows the level's clock and records as delays the spans in which the player was stuck, stood
 * too long, or had a hint or crash behind him. Each tick takes the car's speed, asks what the
 * trouble is, and then extends the last delay or begins a new one. Going back in time cuts the
 * record to the new clock. At the end the outcome decides what is shown: the time for gold, a
 * warning, the longest trouble or the progress made.
 */
#include "game/missions/ui/LostTime.h"

#include "engine/base/Format.h"
#include "engine/scene/Scene.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/Translation.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/controls/PlayerInput.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/objectives/FollowObjective.h"
#include "game/missions/objectives/GhostRaceObjective.h"
#include "game/missions/objectives/HitObjective.h"
#include "game/missions/objectives/WaypointObjective.h"
#include "game/missions/scoring/CountedGoal.h"
#include "game/missions/scoring/LoadedObjective.h"
#include "game/missions/ui/MissionFacts.h"
#include "game/missions/waypoints/WaypointsProgressDisplay.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

#include <map>

namespace Lotmark {

using namespace engine;

DESCRIBE(LostTime) {
    c.Base<Component>().FIELD(label);
}

namespace {

// Without the gates that only lead in, of which the HUD says nothing either.
std::string GatesPassed(const WaypointObjectiveData& gates) {
    auto display = scenes.Find<WaypointsProgressDisplaying>();
    // A negative offset is the number of gates that lead in. With an offset of -2, gate 5 of 10
    // reads 3 / 8, and gate 1 reads 0 / 8 and not -1.
    const int leadIn = display && display->startTextKey.empty() ? -display->waypointsOffset : 0;
    return Format("{0} / {1}", std::max(gates.activeWaypoint - leadIn, 0), gates.waypointsCount - leadIn);
}

} // namespace

void LostTime::OnCreated() {
    GameplayEvents::GameStarted.Add(this, &LostTime::Begin);
    Moment::WentBack.Add(this, &LostTime::ForgetWhatIsAhead);
    SharedProperties::ElapsedTime()->ValueChanged.Add(this, [this](float now) { FollowClock(now); });
    DriverHints::Corrected.Add(this, [this](const std::string& text, const Strings& values) {
        constexpr float wayBack = 10; // seconds
        NoteFor(wayBack, {text, values});
    });
    LotmarkMission::MissionFinished.Add(this, &LostTime::Tell);
}

void LostTime::Begin() {
    delays.clear();
    // A speed of 0 keeps the first tick from taking the speed of an earlier drive for a sudden
    // fall.
    notedUntil = stoodFor = speed = 0;
    clock = SharedProperties::ElapsedTime()->Value();
}

void LostTime::NoteFor(float seconds, Trouble trouble) {
    // The newest trouble replaces the one before, even if that would have lasted longer. A hint at
    // 100 seconds runs to 110, but a crash at 102 takes over and ends at 107.
    noted = std::move(trouble);
    notedUntil = clock + seconds;
}

void LostTime::FollowClock(float now) {
    constexpr float standing = 0.5f, impact = 3; // m/s
    constexpr float recovery = 5;                // seconds
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    // Returns before the clock is touched. After a rewind ForgetWhatIsAhead sets it, so the way
    // back does not count as time spent.
    if (!vehicle || Moment::isOpenWorld || Moment::isRewinding) return;
    const float before = std::exchange(clock, now);
    const float speedBefore = std::exchange(speed, vehicle->Velocity());
    stoodFor = speed < standing ? stoodFor + now - before : 0;
    // A fall from 10 to 6 m/s between two ticks is a crash, one from 10 to 8 is braking. With a
    // HitObjective loaded none is noted.
    if (speedBefore - speed > impact && !FindLoadedObjective<HitObjective>())
        NoteFor(recovery, {"lostTime.crashes", {}});

    Trouble trouble = TroubleAt(before);
    if (trouble.text.empty()) return;
    // The exact comparison works because the last tick stored this same value as its end. One tick
    // without trouble leaves a gap, and the next trouble begins a new delay. The values are not
    // compared, so those of the first tick stay.
    const bool goesOn =
        !delays.empty() && delays.back().to == before && delays.back().trouble.text == trouble.text;
    if (!goesOn) delays.push_back({std::move(trouble), before, now});
    delays.back().to = now;
}

LostTime::Trouble LostTime::TroubleAt(float now) const {
    constexpr float pushing = 1, longestRedLight = 15; // seconds
    // Pushing the throttle without moving tells within a second that he is stuck, so it is asked
    // before the long wait that a red light may explain.
    if (stoodFor > pushing && Steering::PlayerInput::Instance().Throttle() > 0.5f)
        return {"lostTime.stuck", {Nembrio::Localization::Translate("pause.road", true)}};
    if (stoodFor > longestRedLight) return {"lostTime.standing", {}};
    // Standing for up to 15 seconds is no trouble by itself, but a noted hint or crash goes on
    // costing time meanwhile.
    return now < notedUntil ? noted : Trouble();
}

void LostTime::ForgetWhatIsAhead() {
    clock = SharedProperties::ElapsedTime()->Value();
    std::erase_if(delays, [this](const Delay& delay) { return delay.from > clock; });
    // Delays follow one another, so only the last can reach past the clock. Of 10 to 20 and 30 to
    // 45, a return to 35 leaves the second as 30 to 35.
    if (!delays.empty()) delays.back().to = std::min(delays.back().to, clock);
    notedUntil = stoodFor = speed = 0;
}

void LostTime::Tell(const LotmarkMission& mission) {
    label->Object().SetActive(false);
    if (mission.IsMultiplayer()) return;
    if (mission.IsCompleted()) return TellTimeForGold(mission);
    auto following = FindLoadedObjective<Missions::Police::FollowObjective>();
    // A lost pursuit has its own warning and is told before any loss of time.
    if (following && following->HasFailed()) return Show({following->Warning(), {}});
    // Whoever lost for another reason reads nothing, as the label was hidden above.
    if (!IsLostBy<LotmarkTargetTimeObjective>() && !IsLostBy<GhostRaceObjective>()) return;
    const Trouble worst = Longest();
    Show(worst.text.empty() ? Progress() : worst);
}

void LostTime::Show(const Trouble& trouble) {
    label->Object().SetActive(true);
    label->SetText(trouble.text, trouble.values);
}

// A medal's goals end with the first that fails, so the limit itself may not have heard of the time.
void LostTime::TellTimeForGold(const LotmarkMission& mission) {
    const auto medals = MissionFacts::Challenges(mission);
    if (medals.empty()) return;
    auto gold = medals.back()->objectivesComponent->GetFirstObjective<LotmarkTargetTimeObjective>();
    if (gold && gold->IsExceededAt(SharedProperties::ElapsedTime()->Value()))
        Show({"missions.timeForGold", {gold->GetCompletionValue()}});
}

LostTime::Trouble LostTime::Progress() {
    auto gates = FindLoadedObjective<WaypointObjective>();
    // Gates come first while some are left, then whatever the mission counts. With neither, only
    // the parking remained.
    if (gates && !gates->GetData().visitedAll) return {"lostTime.pace", {GatesPassed(gates->GetData())}};
    const CountedGoal goal = CountedGoal::OfLoadedMission();
    if (goal.reached) return {"lostTime.pace", {goal.Numbers()}};
    return {"lostTime.parking", {}};
}

// Adds up the delays by their text, so that many short ones can outweigh a long one. Three crashes
// of 5 seconds make 15 and beat 12 seconds of being stuck. After 100 seconds that is told, as it
// exceeds 10, but after 200 it is not.
LostTime::Trouble LostTime::Longest() const {
    constexpr float worthTelling = 0.1f; // of the whole time
    std::map<std::string, float> seconds;
    for (const Delay& delay : delays) seconds[delay.trouble.text] += delay.to - delay.from;
    auto duration = [&](const Delay& delay) { return seconds[delay.trouble.text]; };
    auto longest = std::ranges::max_element(delays, {}, duration);
    // Without delays the search gives the end, which has to be ruled out before it is read. Among
    // delays of one text the first is found, so its values are shown.
    return longest != delays.end() && duration(*longest) > worthTelling * clock ? longest->trouble
                                                                                : Trouble();
}

} // namespace Lotmark
