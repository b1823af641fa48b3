/*
 * Takes missions through offer, play and result and inspects the windows in several languages and
 * screen sizes. Write() builds a mission in code and puts it into the global list, Open() shows
 * its panel, Run() starts it and Look() inspects a window. LookAtAll() strings a career mission, a
 * generated job and two joint missions together, and each part closes its result before the next
 * begins. Further tests open the offers of the town in all languages and check when a joint
 * mission starts.
 */
#include "framework/core/services/ILocalizationService.h"
#include "framework/missions/ChallengesComponent.h"
#include "framework/missions/requirements/RequirementsComponent.h"
#include "framework/missions/rewards/StoreRewards.h"
#include "framework/networking/Networking.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/customizing/CarLook.h"
#include "game/garage/scene/GarageConfigNode.h"
#include "game/missions/generation/GeneratedMission.h"
#include "game/missions/objectives/LotmarkTargetTimeObjective.h"
#include "game/missions/objectives/MultiplayerHitObjective.h"
#include "game/missions/requirements/MultiVehiclesRequirement.h"
#include "game/missions/requirements/PlayerCountRequirement.h"
#include "game/missions/ui/TimeLimitIndicators.h"
#include "game/missions/ui/UIMultiVehicleCarPanel.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"
#include "game/multiplayer/missions/MultiplayerMissionManager.h"
#include "game/multiplayer/missions/UIMultiplayerMissionPlayers.h"
#include "game/multiplayer/windows/UISimplePlayerPanel.h"
#include "game/player/profile/RoomPlayer.h"
#include "tests/app/offer/OfferTest.h"
#include "tests/game/RoomGuest.h"

#include <cmath>

namespace Lotmark {
namespace {

using namespace engine;
using namespace Nembrio::Missions;
namespace Net = Nembrio::Networking;

// Missions of the kinds that the career lacks, on the level "first".
class LayoutsTest : public OfferTest {
protected:
    // Can be called several times for the same payer, and each call adds one more reward.
    static void Pay(RewardsComponent& payer, const char* currency, int amount) {
        auto money = Make<Presets::CurrencyReward>();
        money->rewardedCurrencyId = currency;
        money->rewardedCurrencyAmount = amount;
        payer.AddReward(money);
        payer.SetAutoAcquire(true);
    }

    // With a challenge for each of the time limits.
    template <class Kind = LotmarkMission>
    Ref<LotmarkMission> Write(const std::vector<float>& limits,
                              const std::vector<Ref<RequirementBase>>& needs = {}) {
        // AddLevel() serves to obtain valid level data. Its mission is then shut down and replaced
        // by one of the wanted kind. Erasing by identifier also drops a mission written by an
        // earlier call, so "first" stays unique in the list.
        Ref<LotmarkMission> level = AddLevel("first", "SchoolYard.yard");
        level->Deinitialize();
        std::erase_if(LevelsConfigHelper::GetAllMissions(),
                      [](const auto& each) { return each->Identifier() == "first"; });
        Ref<LotmarkMission> mission = Make<Kind>("first", true);
        mission->levelData = level->levelData;
        mission->defaultVehicle = "hatch";
        auto medals = Make<ChallengesComponent>();
        for (float seconds : limits) {
            auto challenge = Make<BasicChallenge>(Format("in{0}", seconds), true);
            challenge->requiresMissionCompletion = true;
            auto limit = Make<LotmarkTargetTimeObjective>();
            limit->timeLimit = seconds;
            challenge->objectivesComponent->AddObjective(limit);
            Pay(*challenge->rewardsComponent, "Gold", 250);
            // Missions with requirements, here the joint ones, pay a second currency as well, so
            // their panels have more to show.
            if (!needs.empty()) Pay(*challenge->rewardsComponent, "SocialPoints", 10);
            medals->AddChallenge(challenge);
        }
        auto requirements = Make<RequirementsComponent>();
        for (const auto& need : needs) requirements->AddRequirement(need);
        auto pay = Make<RewardsComponent>();
        Pay(*pay, "Gold", 100);
        for (Ref<IMissionComponent> part : std::vector<Ref<IMissionComponent>>{requirements, pay, medals})
            mission->AddComponent(part);
        // Initialized once all parts are in, and listed after that, so nobody finds it half built.
        mission->Initialize();
        LevelsConfigHelper::GetAllMissions().push_back(mission);
        return mission;
    }

    static MultiplayerMissionManager::Players MadeUpPlayers() {
        auto guest = [](std::string name, std::string car) -> RoomPlayer {
            OrderedMap<std::string, Net::Value> shown;
            shown["Name"] = name;
            for (const char* key : {"#Vehicle", "#MissionVehicle"}) shown[key] = car;
            shown["Customization"] = Customization::CarLook{.bodyColor = 2}.ToString();
            return Make<RoomGuest>(shown);
        };
        // Four seats with awkward cases: the player himself, a guest whose name has 200 characters
        // (22 + 178), an empty seat and a guest with a car that doesn't exist. Code that walks
        // this list has to cope with null.
        return {Net::myPlayer(), guest("Maximilian Feuerstein " + std::string(178, 'x'), "police"), nullptr,
                guest("Mira", "no such car")};
    }

    void Open(const Ref<LotmarkMission>& mission) {
        MissionTrigger::Offer(mission);
        player.WaitFor("UIMissionPanel");
    }
    void Run(const Ref<LotmarkMission>& mission) {
        Core::UI()->GetWindow<UIMissionPanel>()->HideOnStart();
        Play("first");
        GameplayState::Instance()->OnGameStarted();
        // The override is shared by all missions, so it is on just for the start and cleared right
        // after. It lets a joint mission begin without the players it asks for.
        LotmarkMission::overrideRequirements = true;
        mission->StartTracking();
        // Tracking may already have started the mission, in which case a second start is left out.
        if (!mission->IsStarted()) mission->Start();
        LotmarkMission::overrideRequirements = false;
    }

    // Without a window there is nothing to inspect, and the call only serves for pictures.
    void Look(const char* window, const std::string& name) {
        struct View {
            const char* language;
            int width, height;
        };
        // Covers a 4:3 screen, a very wide one with right-to-left text, and 16:9. English comes
        // last on purpose: later checks look for English words such as "Silver".
        for (View view : {View{"German", 1024, 768}, {"Arabic", 1260, 540}, {"English", 1280, 720}}) {
            Screen::SetResolution(view.width, view.height, false);
            Core::Localization()->SetActiveLanguage(view.language);
            player.Step(3);
            if (takesPictures) player.Picture("offer-" + name + "-" + view.language);
            if (window) player.Inspect(window);
        }
    }

    void LookAtAll() {
        DriveOffAt("first-fare");
        LookAtCareer();
        LookAtJob();
        for (bool hasRoles : {false, true}) LookAtJoint(hasRoles);
    }

    void LookAtCareer() {
        Trigger("first-fare").TriggerRemotely();
        player.WaitFor("UIMissionReqNotMetPanel");
        Look("UIMissionReqNotMetPanel", "lacks");
        player.Back();
        player.Wait(0.5);
        // With the price of the car in hand, the same trigger must lead to the same window in its
        // other state, where the car can be crafted.
        for (const auto& cost : Garage::CarStateManager::GetVehicleCraftAllCurrencyCosts("taxi"))
            Core::Store()->SetCurrencyCount(cost.currencyId, cost.currencyValue);
        Trigger("first-fare").TriggerRemotely();
        player.WaitFor("UIMissionReqNotMetPanel");
        Look("UIMissionReqNotMetPanel", "craft");
        player.Back();
        player.Wait(0.5);

        const engine::Transform& mark = Trigger("bakery-run").Transform();
        // The offset is given in the mark's own axes, so the car stands the same way to it however
        // the mark is turned.
        Car()->PlaceAt(mark.ToWorld({-5, 0.1f, -11}), mark.Rotation());
        player.Wait(2);
        if (takesPictures) player.Picture("offer-mark");
        OpenPanel("bakery-run");
        player.GoTo("TimeRule");
        EXPECT_TRUE(player.Sees("missions.tip.time"));
        Look("UIMissionPanel", "career");
        player.Press("Start");
        WaitForLevel();
        player.Wait(2);
        Look(nullptr, "counter");
        WaitForGreen();
        // The clock is put so late that waiting alone loses the mission, which gives the lost
        // result before the retry gives the won one.
        SetClock(127);
        player.Wait(2.5);
        Look(nullptr, "hud");
        WaitForResult();
        player.Wait(2);
        Look("UIEndgameScreen", "career-lost");
        player.Press("Retry");
        WaitForGreen();
        WinIn(98);
        Look("UIEndgameScreen", "career-won");
        Continue();
    }

    void LookAtJob() {
        Ref<LotmarkMission> job = Write<GeneratedMission>({100, 80, 60});
        Open(job);
        Look("UIMissionPanel", "job");
        Run(job);
        auto bar = scenes.Find<MedalTimeLimitIndicator>();
        // At 70 seconds the limit of 60 has passed, so the bar must now count towards the next
        // one, 80.
        SetClock(70);
        player.Step(2);
        EXPECT_EQ(bar->TimeObjective()->timeLimit, 80);
        job->Complete();
        EXPECT_TRUE(bar->medals[1]->IsActiveSelf()) << "a win in time is no step down";
        WaitForResult();
        // The win at 70 seconds meets the limits of 100 and 80 but not 60. It pays 100 for the
        // mission and 250 for each of the two, 600 in all.
        EXPECT_TRUE(player.Sees("Silver") && player.Sees("600"));
        Look("UIEndgameScreen", "job-won");
        Continue();
    }

    void LookAtJoint(bool hasRoles) {
        std::string name = hasRoles ? "roles" : "race";
        std::vector<Ref<RequirementBase>> needs = {Make<PlayerCountRequirement>()};
        if (hasRoles) {
            auto roles = Make<MultiVehiclesRequirement>();
            roles->missionID = "first";
            roles->allowedVehiclesSlots = {
                {"all", 1, {Slot::first, Slot::second, Slot::third, Slot::fourth}, {"hatch", "police"}}};
            needs.push_back(roles);
        }
        Ref<LotmarkMission> joint = Write({400, 300, 200, 100}, needs);
        Open(joint);
        Handle<UIMissionPanel> panel = Core::UI()->GetWindow<UIMissionPanel>();
        // The made-up players are stored in the manager's own list, and the reference then names
        // that list, not a copy.
        const auto& players = MultiplayerMissionManager::Starters() = MadeUpPlayers();
        panel->multiMissionPlayers->SetPlayers(players);
        panel->multiVehiclesCarsPanls->SetPlayers(players, *joint, false);
        // Of the four seats just the first guest's may show paint. The player himself has none
        // here, one seat is empty, and the last guest's car is unknown.
        for (const auto& seat : panel->multiMissionPlayers->playersPanels)
            EXPECT_EQ(seat->carPaint->IsEnabled(), seat->Player() && seat->Player() == players[1]);
        Look("UIMissionPanel", name);
        Run(joint);
        MissionLeaderboard::Contestants().clear();
        // The finishing times are 61 for the player and 73 for the first guest. The empty seat is
        // skipped, and the last guest would come to 85, above 80, so he stays on the list without
        // a finish.
        for (float seconds = 61; const RoomPlayer& each : players) {
            if (!each) continue;
            auto contestant = MissionLeaderboard::Contestants().emplace_back(Make<Contestant>(each));
            if (seconds > 80) continue;
            contestant->state = Contestant::State::FINISHED;
            contestant->timeOnLastPoint = std::exchange(seconds, seconds + 12);
        }
        // One of the two variants ends in failure and the other in a win, so both kinds of result
        // are looked at.
        hasRoles ? joint->Fail() : joint->Complete();
        WaitForResult();
        player.Wait(2);
        Look("UIEndgameScreen", name + "-end");
        Continue();
    }

    // Off by default, so the same walk can run without pictures. Inspect() is called either way.
    bool takesPictures = false;
};

using LongLayoutsTest = LayoutsTest;

TEST_F(LayoutsTest, EachKindOfMissionIsOfferedAndEndedWithoutAFault) {
    LookAtAll();
}

TEST_F(LongLayoutsTest, Pictures) {
    takesPictures = true;
    LookAtAll();
}

TEST_F(LongLayoutsTest, TheOfferOfEveryMissionFitsInEveryLanguage) {
    DriveOffAt("grand-tour");
    // With all cars crafted, a trigger should not open the window for unmet requirements, which
    // would leave the wait for the mission panel below without its window.
    for (const std::string& car : Garage::GarageConfigNode::GetAllGarageObjectTypes())
        Garage::CarStateManager::CraftVehicleDebug(car);
    Screen::SetResolution(1024, 768, false);
    for (const std::string& language : Core::Localization()->GetAllLanguageNames()) {
        Core::Localization()->SetActiveLanguage(language);
        for (const Handle<MissionTrigger>& trigger : scenes.FindAll<MissionTrigger>()) {
            SCOPED_TRACE(language + ", " + trigger->AssignedMission()->Identifier());
            if (trigger->AssignedMission()->missionID == 0) continue;
            trigger->TriggerRemotely();
            player.WaitFor("UIMissionPanel");
            player.Inspect("UIMissionPanel");
            if (language == "German") player.Picture("panel-" + trigger->levelName);
            player.Back();
            player.Wait(0.5);
        }
    }
}

// Covers a closed panel, a start time that has nearly passed, unusable start times and a proper
// one, in that order. The later cases share one open panel.
TEST_F(LayoutsTest, AJointMissionStartsAtTheRoomsTimeUnlessThePanelIsClosed) {
    DriveOffAt("level09");
    Ref<LotmarkMission> joint = Write({2, 1}, {Make<PlayerCountRequirement>()});
    int starts = 0;
    // Adds one for a start message and nothing for any other, so the count also shows a message
    // sent twice.
    Subscription hearing = Net::onMessageReceived.Add([&](int id, const auto&, const auto&, const auto&) {
        starts += id == int(Multiplayer::MultiplayerMessageType::StartMissionMessage);
    });
    Open(joint);
    player.Back();
    // The panel was closed before the wait, so no start may follow however long the room stays.
    player.Wait(17);
    EXPECT_EQ(starts, 0);

    // The room's start is two seconds off when the panel opens, yet nearly five must be left on
    // it.
    Net::SetRoomProperty("first_StartTime", float(Net::timestamp() + 2));
    Open(joint);
    Handle<UIMissionPanel> panel = Core::UI()->GetWindow<UIMissionPanel>();
    EXPECT_NEAR(panel->TimeToStart(), 4.7, 0.3) << "a latecomer gets his five seconds";
    // A time that is no number, infinite or an hour ahead must not reach the countdown, which
    // stays between 4 and 5 seconds.
    for (float wrong : {NAN, INFINITY, float(Net::timestamp() + 3600)}) {
        Net::SetRoomProperty("first_StartTime", wrong);
        player.Step(2);
        EXPECT_NEAR(panel->TimeToStart(), 4.5, 0.5);
    }
    // Eight seconds ahead is accepted as it stands, even with the panel already open: nothing has
    // started after 7.5 seconds, and exactly one start has come after 8.5.
    Net::SetRoomProperty("first_StartTime", float(Net::timestamp() + 8));
    player.Wait(7.5);
    EXPECT_EQ(starts, 0);
    player.Wait(1);
    EXPECT_EQ(starts, 1);
}

} // namespace
} // namespace Lotmark
