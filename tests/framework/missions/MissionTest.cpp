/*
 * Tests missions from their start through objectives, challenges, requirements and rewards to the
 * saved record, including restarts, patches and bad configuration. Small builder functions compose
 * the configuration as JSON text, Begin or AddNode puts it in front of the delivered
 * configuration, and Launch starts the core and the tracking. The tests then play by raising step
 * names on one static event that the tracking Step objectives listen to. Results are read from the
 * Gold balance, the completion counts and the list of heard events.
 */
#include "engine/base/Text.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/missions/ChallengesComponent.h"
#include "framework/missions/MissionsService.h"
#include "framework/missions/achievements/AchievementsService.h"
#include "framework/missions/objectives/ChainedObjectives.h"
#include "framework/missions/objectives/ComplexObjective.h"
#include "tests/support/CoreTest.h"

namespace Nembrio::Missions {

using namespace engine;

class StepData : public ObjectiveData {
    DESCRIBED(StepData)

public:
    bool isDone = false;

    // The base part is reset first, then the flag. Without clearing it, a repeated mission would
    // find its step already done.
    void Reset() override {
        ObjectiveData::Reset();
        isDone = false;
    }
};
DESCRIBE(StepData) {
    // Describing the field makes it part of the stored record, which the tests that restart in the
    // middle of a run depend on.
    c.Base<ObjectiveData>().FIELD(isDone);
}

// Done when the test says its identifier while it tracks.
class Step : public Objective<StepData> {
    DESCRIBED(Step)

public:
    // Shared by all steps, so one raised name reaches every step that is tracking at that moment
    // and each decides for itself. A step that is not tracking misses the name for good.
    inline static Event<std::string> taken;
    // Makes the step complete from the outset, for a mission that ends while it is still starting.
    bool isFree = false;

    bool IsCompleted() const override { return isFree || data->isDone; }

private:
    void TrackingStarts() override { taken.Add(this, &Step::OnTaken); }
    void TrackingStops() override { taken.Remove(this, &Step::OnTaken); }
    void OnTaken(std::string name) {
        // For a step "a", the text "fail a" fails it and then leaves at the next line, since it
        // differs from "a". The bare "a" completes it.
        if (name == "fail " + Identifier()) Fail();
        if (name != Identifier()) return;
        data->isDone = true;
        // The flag must be set before this call, because IsCompleted reads it when the objective
        // is judged.
        Update();
    }
};
DESCRIBE(Step) {
    c.Base<ObjectiveBase>().FIELD(isFree);
}

class Shaky : public Reward<RewardData> {
    DESCRIBED(Shaky)

public:
    // Static, as is the count below, so a test can set and read them without holding the reward,
    // and across a restart of the core.
    inline static int failures = 0; // still to come
    inline static int given = 0;

private:
    void Acquire() override {
        // The count drops on each call, even below zero, where the test stays false. With 1, the
        // first call throws and the next one gives the reward.
        if (failures-- > 0) throw std::runtime_error("out of stock");
        ++given;
    }
};
DESCRIBE(Shaky) {
    c.Base<RewardBase>();
}

// Fails while its mission is being set up, to show that the other missions are still registered.
class Torn : public RewardsComponent {
    DESCRIBED(Torn)

public:
    void Initialize(IMission&) override { throw std::runtime_error("torn"); }
};
DESCRIBE(Torn) {
    c.Base<RewardsComponent>();
}

// Adds nothing to its base. What matters is that it is a different type from the record of a
// BasicMission, so a saved record can fail to match the mission that loads it.
class TimedData : public MissionData {
    DESCRIBED(TimedData)
};
DESCRIBE(TimedData) {
    c.Base<MissionData>();
}
class TimedMission : public Mission<TimedData> {
    DESCRIBED(TimedMission)
};
DESCRIBE(TimedMission) {
    c.Base<MissionBase>();
}

namespace {

using Texts = std::vector<std::string>;

// An object of a class of Nembrio.Missions; ' stands for ".
std::string New(const std::string& type, const std::string& fields = "") {
    return "{'core_InstanceType': 'Nembrio.Missions." + type + "'" + (fields.empty() ? "" : ", " + fields) +
           "}";
}
std::string ListOf(const std::string& field, const Texts& entries) {
    return "'" + field + "': [" + Join(entries, ", ") + "]";
}
std::string AStep(const std::string& name) {
    return New("Step", "'identifier': '" + name + "'");
}
std::string Goals(const Texts& objectives) {
    return New("ObjectivesComponent", ListOf("objectives", objectives));
}
// The identifier comes from the amount, so Gold(1) and Gold(100) in one list become "g1" and
// "g100". Text in more has to bring its own leading comma.
std::string Gold(int amount, const std::string& more = "") {
    return New("Presets.CurrencyReward",
               Format("'identifier': 'g{0}', 'rewardedCurrencyId': 'Gold', 'rewardedCurrencyAmount': {0}{1}",
                      amount, more));
}
// Without atOnce the autoAcquire field is left out, and earned rewards wait until a test acquires
// them.
std::string Pay(const Texts& rewards, bool atOnce = true, const char* type = "RewardsComponent") {
    return New(type, ListOf("rewards", rewards) + (atOnce ? ", 'autoAcquire': true" : ""));
}
std::string Needs(const Texts& requirements) {
    return New("RequirementsComponent", ListOf("requirements", requirements));
}
// Repeating is allowed, so that a test can start the same mission several times.
std::string AMission(const std::string& name, const Texts& components, const char* type = "BasicMission") {
    return New(type,
               "'identifier': '" + name + "', 'allowRepeating': true, " + ListOf("components", components));
}
std::string Medal(const std::string& fields) {
    return New("ChallengesComponent",
               ListOf("challenges", {New("BasicChallenge", "'identifier': 'gold', " + fields)}));
}

class MissionTest : public CoreTest {
protected:
    // The delivered configuration with one more node.
    void AddNode(const std::string& key, const std::string& node) {
        // The opening brace of the delivered text is dropped and the new node takes its place, so
        // that text has to be an object with at least one entry. Every apostrophe becomes a
        // quotation mark, so names in a node cannot contain one. The delivered text itself stays
        // unchanged, and a second call does not build on the first.
        UseConfig("{\"" + key + "\": " + Replace(node, "'", "\"") + "," + delivered.substr(1));
    }
    void Begin(const Texts& missions) {
        AddNode("Missions", New("MissionsConfig", ListOf("missions", missions)));
        Launch();
        // Balances in the tests count from zero. Launch and Restart leave this out, so Gold earned
        // before a restart stays visible after it.
        Core::Store()->SetCurrencyCount("Gold", 0);
    }
    void Launch() {
        StartCore();
        Missions().StartTrackingMissions();
    }
    void Restart() {
        StopCore();
        Launch();
    }

    static MissionsModule& Missions() { return *Core::GetService<MissionsModule>(); }
    // Looks the mission up on each call, so tests need not hold a reference over a restart. The
    // result is dereferenced unchecked: the name must be registered.
    static MissionBase& Get(std::string_view name = "m1") {
        return *Missions().GetMission<MissionBase>(name);
    }
    template <class T>
    static T& Goal() {
        return *Get().GetFirstComponent<ObjectivesComponent>()->GetFirstObjective<T>();
    }
    static std::int64_t Balance() { return Core::Store()->GetCurrencyCount("Gold"); }
    static void Take(const Texts& steps) {
        // Raised one after another, so a step that becomes active through one name can already
        // react to the next.
        for (const std::string& step : steps) Step::taken.Raise(step);
    }
    template <class... A>
    void Note(Event<A...>& event, std::string name) {
        listening.push_back(event.Add([this, name](A...) { heard.push_back(name); }));
    }

    // Parsed only so that the main states can be taken out, then turned back into text, because
    // AddNode works on text.
    const std::string delivered = [] {
        using Serialization::Json;
        auto config =
            Make<Config::Config>(*Json::GetPropertyTreeFromJson(*Config::ConfigTools::LoadConfigText()));
        LeaveOutMainStates(*config);
        // The game's own items bring classes that this program lacks.
        return Replace(Json::GetJsonFromPropertyTree(*config), "\"Shop.EmptyItemBinding\"", "\"\"");
    }();
    Texts heard;
    // Declared after the list above, so C++ destroys the subscriptions before the list that their
    // callbacks write to.
    std::vector<Subscription> listening;
};

TEST_F(MissionTest, IsStartedJudgedPaidAndRemembered) {
    Begin({AMission("m1",
                    {Goals({AStep("a"), AStep("b")}), Pay({Gold(100)}),
                     Medal("'requiresMissionCompletion': true, 'rewardsComponent': " + Pay({Gold(50)}))})});
    Note(Get().Resets, "Resets");
    Note(Get().StatusChanged, "StatusChanged");
    Note(Get().Started, "Started");
    EXPECT_TRUE(Get().Start());
    // The exchange also empties the list, so the next check sees just what follows the start.
    EXPECT_EQ(std::exchange(heard, {}), (Texts{"Resets", "StatusChanged", "Started"}));

    listening.push_back(Core::Store()->CurrencyCountChanged.Add(
        [&](const std::string&, std::int64_t count) { heard.push_back(std::to_string(count)); }));
    Take({"a"});
    EXPECT_FALSE(Get().Complete());
    Take({"b"});
    // The mission pays 100 first. The medal requires the completed mission, so its 50 comes after
    // and the balance reads 150.
    EXPECT_EQ(heard, (Texts{"StatusChanged", "100", "150"}));

    Restart();
    for (const char* key : {"Missionm1", "Missionm1ComponentObjectivesComponent", "Missionm1Challengegold",
                            "Missionm1Nembrio.Missions.MissionPresentation"})
        EXPECT_TRUE(Core::Data()->ContainsPropertyKey(key)) << key;
    EXPECT_EQ(Get().CompletionCount(), 1);
    EXPECT_EQ(Get().GetFirstComponent<ChallengesComponent>()->GetChallenge("gold")->CompletionCount(), 1);
    resources.FreeUnused();
    RunFrames(2);
    // The registered mission is the very object in the configuration's list, and it must still be
    // so after unused resources have been freed.
    EXPECT_EQ(Core::Config()->GetDeserializedPropertyTree<MissionsConfig>("Missions")->missions.at(0).Get(),
              &Get());
}

TEST_F(MissionTest, AMedalThatAPatchTakesOutAndPutsBackCanBeWonAndIsRemembered) {
    auto medal = [](const std::string& name) {
        return New("BasicChallenge",
                   "'identifier': '" + name + "', 'objectivesComponent': " + Goals({AStep(name)}));
    };
    auto wins = [] {
        std::string counts;
        for (const auto& each :
             Get().GetFirstComponent<ChallengesComponent>()->GetChallenges<ChallengeBase>())
            counts += Format("{0} {1} ", each->Identifier(), each->CompletionCount());
        return counts;
    };
    Begin(
        {AMission("m1", {Goals({AStep("a")}), New("ChallengesComponent",
                                                  ListOf("challenges", {medal("silver"), medal("gold")}))})});
    Get().Start();
    Expect("Entry 0 of \"challenges\" is empty");
    // Component 1 is the challenges component and its entry 0 is "silver", so the null takes out
    // that medal and leaves "gold".
    Config::ConfigTools::ApplyPatch(
        R"({"Missions": {"missions": {"0": {"components": {"1": {"challenges": {"0": null}}}}}}})", true);
    // The medal's step comes first, because "a" completes the mission and ends the run.
    Take({"gold", "a"});
    EXPECT_EQ(wins(), "gold 1 ");
    // The empty patch brings "silver" back. "gold" must keep the win it earned while the list was
    // shorter.
    Config::ConfigTools::ApplyPatch("{}", true);
    Get().Start();
    Take({"silver", "a"});
    EXPECT_EQ(wins(), "silver 1 gold 1 ");
    Restart();
    EXPECT_EQ(wins(), "silver 1 gold 1 ");
}

TEST_F(MissionTest, OneThatEndsInsideItsStartStillDecidesItsChallenge) {
    Begin({AMission("m1", {Goals({New("Step", "'isFree': true")}), Pay({Gold(100)}),
                           Medal("'rewardsComponent': " + Pay({Gold(50)}))})});
    Note(Get().Started, "Started");
    Note(Get().Completed, "Completed");
    EXPECT_TRUE(Get().Start());
    // The free step completes the mission inside Start, so Completed is heard before Started. The
    // challenge must still be decided: 100 and 50 make 150.
    EXPECT_EQ(heard, (Texts{"Completed", "Started"}));
    EXPECT_EQ(Balance(), 150);
}

TEST_F(MissionTest, AChainAloneCompletesItAndResumesAfterARestart) {
    Begin(
        {AMission("m1", {Goals({New("ChainedObjectives",
                                    "'saveProgress': true, " +
                                        ListOf("subobjectives", {AStep("a"), AStep("b"), AStep("c")}))})})});
    Get().Start();
    // A failing link fails the chain and, as its sole objective, the mission. The runs below must
    // start clean from that.
    Take({"a", "fail b"});
    EXPECT_TRUE(Get().IsFailed());
    for (int run = 1; run <= 2; ++run) {
        Get().Start();
        // The chain listens to one link at a time, so "c" and "b" are lost while "a" is current.
        // Only "a" counts and moves the number from 0 to 1, which has to survive the restart.
        Take({"c", "b", "a"});
        Restart();
        EXPECT_EQ(Goal<ChainedObjectives>().CurrentSubobjectiveNumber(), 1);
        Take({"b"});
        EXPECT_TRUE(Get().IsStarted());
        Take({"c"});
        // The second run needs all three steps again, so completing must not leave old progress in
        // the saved chain.
        EXPECT_EQ(Get().CompletionCount(), run);
        EXPECT_FALSE(Goal<ChainedObjectives>().HasFailed());
    }
}

TEST_F(MissionTest, ATimeLimitFailsItOnceByGameTime) {
    Begin(
        {AMission("m1", {Goals({AStep("a"), New("Presets.OrvaneTimeLimitObjective", "'timeLimit': 10")})})});
    int runs = 0;
    for (auto [rate, scale] : {std::pair{30, 1.f}, {144, 1.f}, {60, 0.5f}}) {
        Clock::SetTimeScale(scale);
        Get().Start();
        int frames = 0;
        // The cap is 30 seconds of frames, above the longest expected case: at half speed the
        // limit of 10 takes 20 seconds, or 1,200 frames at 60 a second. A limit that fails to fire
        // thus ends the loop instead of hanging it.
        for (; Get().IsStarted() && frames < 30 * rate; ++frames) RunFrames(1, 1.0 / rate);
        EXPECT_NEAR(double(frames) / rate, 10 / scale, 0.05) << rate;
        // Some frames past the limit, to catch a second failure being counted for the same run.
        RunFrames(5);
        EXPECT_EQ(Get().FailsCount(), ++runs);
    }
}

TEST_F(MissionTest, ASelectionKeepsWhatIsDoneOverARestart) {
    Begin(
        {AMission("m1", {Goals({New("SelectiveObjectives",
                                    "'saveProgress': true, 'requiredSubobjectives': 2, " +
                                        ListOf("subobjectives", {AStep("a"), AStep("b"), AStep("c")}))})})});
    Get().Start();
    Take({"b"});
    Restart();
    EXPECT_TRUE(Get().IsStarted());
    // "b" from before the restart and "c" from after it make the required two; "a" is not needed.
    Take({"c"});
    EXPECT_TRUE(Get().IsCompleted());
}

TEST_F(MissionTest, PayoutsWaitOverARestartAndARetryGivesOnlyWhatIsOwed) {
    Begin({AMission("m1", {Pay({Gold(1), New("Shaky", "'acquiresPermanently': true"),
                                Gold(100, ", 'acquiresPermanently': true")},
                               false)})});
    auto rewards = [] { return Get().GetFirstComponent<RewardsComponent>(); };
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(Get().Start() && Get().Complete());
    Shaky::failures = 1;
    // Gold(1) is paid before the throw, so the balance is 1. Gold(100) behind it is not reached,
    // and all three rounds still count as awaiting.
    EXPECT_THROW(rewards()->AcquireAllRewards(), std::runtime_error);
    EXPECT_EQ(Balance(), 1);

    Restart();
    EXPECT_EQ(rewards()->GetData().rewardsAwaiting, 3);
    Note(rewards()->AllAwaitingRewardsAcquired, "all");
    // Asks for all rewards again from inside each payout. The nested calls must neither pay
    // anything twice nor announce the end more than once.
    listening.push_back(
        rewards()->RewardAcquired.Add([&](IMission&, RewardBase&) { rewards()->AcquireAllRewards(); }));
    rewards()->AcquireAllRewards();
    // Three rounds owe 3 × 1 plus a single permanent 100. The 1 paid before the failure counts
    // towards the first round, so 102 are added to reach 103.
    EXPECT_EQ(Balance(), 103);
    EXPECT_EQ(Shaky::given, 1);
    EXPECT_EQ(heard, Texts{"all"});
}

TEST_F(MissionTest, AConsolationIsAnnouncedOnlyWhenItIsGiven) {
    Begin({AMission("m1",
                    {Pay({Gold(5, ", 'acquiresPermanently': true")}, true, "RewardsAfterFailComponent")})});
    Note(Get().GetFirstComponent<RewardsAfterFailComponent>()->RewardAcquired, "given");
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(Get().Start() && Get().Fail());
    // The second failure has nothing left to give, as the reward is permanent, and so it must stay
    // silent.
    EXPECT_EQ(heard, Texts{"given"});
    EXPECT_EQ(Balance(), 5);
}

TEST_F(MissionTest, TwoPricesInOneCurrencyAddUp) {
    auto price = [](std::string name) {
        return New("Presets.CurrencyRequirement",
                   "'identifier': '" + name +
                       "', 'requiredCurrencyId': 'Gold', 'requiredCurrencyAmount': 100");
    };
    Begin({AMission("m1", {Needs({price("fee"), price("fuel")})})});
    Core::Store()->SetCurrencyCount("Gold", 150);
    // 150 would cover either price alone but not the 200 they ask together. The refusal must leave
    // the balance untouched.
    EXPECT_FALSE(Get().Start());
    EXPECT_FALSE(Get().Presentation()->Unlock());
    EXPECT_EQ(Balance(), 150);
    Core::Store()->AddCurrency("Gold", 50);
    EXPECT_TRUE(Get().Presentation()->Unlock());
    // Unlocking has already taken the 200. Starting must not charge again, or it would fail with
    // nothing left.
    EXPECT_TRUE(Get().Start());
    EXPECT_EQ(Balance(), 0);
}

TEST_F(MissionTest, AFailedReplayLocksNothingAgain) {
    auto after = [](std::string name) {
        return Needs({New("Presets.MissionsCompletionRequirement", "'requiredMissions': ['" + name + "']")});
    };
    for (int i = 0; i < 2; ++i) Expect("Mission with identifier \"nobody\" does not exist");
    Begin({AMission("m1", {}), AMission("b", {after("m1")}), AMission("c", {after("nobody")})});
    EXPECT_FALSE(Get("b").CanBeStarted());
    // Completes the mission once and then fails a replay. The requirement of "b" looks at the
    // completion, so the later failure does not undo it.
    EXPECT_TRUE(Get().Start() && Get().Complete() && Get().Start() && Get().Fail());
    EXPECT_TRUE(Get("b").CanBeStarted());
    Get("b").StopTracking();
    EXPECT_TRUE(Get("b").CanBeStarted());
    // A requirement that names an unknown mission counts as not met.
    EXPECT_FALSE(Get("c").Start());
}

TEST_F(MissionTest, TiersCompleteInTheirOrder) {
    auto tier = [](std::string name) {
        return New("Achievements.BasicAchievementTier",
                   "'identifier': '" + name + "', 'objectivesComponent': " + Goals({AStep(name)}) +
                       ", 'rewardsComponent': " + Pay({Gold(1)}, false));
    };
    AddNode("Achievements",
            New("Achievements.AchievementsConfig",
                ListOf("achievements", {"{'identifier': 'miles', " +
                                        ListOf("tiers", {tier("a"), tier("b"), tier("c")}) + "}"})));
    Launch();
    auto service = Core::GetService<Achievements::AchievementsModule>();
    listening.push_back(service->AchievementTierCompleted.Add(
        [&](auto&, IMission& done) { heard.push_back(done.Identifier()); }));
    // Tiers "c" and "b" are fulfilled early but held back, and failing "a" does not end it for
    // good. Once "a" is done, all three complete in order.
    Take({"c", "b", "fail a"});
    EXPECT_EQ(heard, Texts{});
    Take({"a"});
    EXPECT_EQ(heard, (Texts{"a", "b", "c"}));

    auto miles = service->GetAchievement("miles");
    miles->GetTier(1)->rewardsComponent->AcquireAllRewards();
    EXPECT_EQ(miles->CurrentTierNumber(), 0);
    miles->GetTier(0)->rewardsComponent->AcquireAllRewards();
    // The number stays at 0 while the first tier's reward waits, even though the second has been
    // taken. Taking the first then skips to 2, the next tier with a reward to collect.
    EXPECT_EQ(miles->CurrentTierNumber(), 2);
}

TEST_F(MissionTest, BadEntriesAndRecordsCostOnlyThemselves) {
    Begin({AMission("m1", {})});
    StopCore();
    // The unknown class and the null are dropped as entries 0 and 1. The third entry meets the
    // record that "m1" saved as a BasicMission, which its own type cannot use, and must still be
    // playable.
    AddNode("Missions", New("MissionsConfig", ListOf("missions", {New("Nothing"), "null",
                                                                  AMission("m1", {}, "TimedMission")})));
    Expect("No object of class");
    Expect("Entry 0 of \"missions\"");
    Expect("Entry 1 of \"missions\"");
    Expect("is not supported by mission");
    Launch();
    EXPECT_TRUE(Get().Start() && Get().Complete());

    StopCore();
    AddNode("Missions",
            New("MissionsConfig", ListOf("missions", {AMission("m0", {New("Torn")}), AMission("m1", {})})));
    Expect("The mission \"m0\" is left out");
    Launch();
    EXPECT_FALSE(Missions().RegisteredMissions().Contains("m0"));
    EXPECT_TRUE(Get().IsInitialized());

    StopCore();
    AddNode("Missions", New("MissionsConfig",
                            ListOf("missions", {AMission("m1", {}, "TimedMission"), AMission("m1", {})})));
    Expect("Two missions have the identifier \"m1\"");
    Launch();
    // The one completion dates from the first round of this test and has outlived the launch with
    // "m0" in between.
    EXPECT_EQ(Get().CompletionCount(), 1);

    MissionsConfig twice;
    twice.missions = {Make<BasicMission>("x"), Make<AdvancedMission>("x"), Make<BasicMission>("x")};
    // Three missions share the name, yet one message is expected for them.
    Expect("has the identifier \"x\" more than once");
    EXPECT_FALSE(twice.IsValid());
}

TEST_F(MissionTest, AReplacedRecordIsTheOneThatIsWritten) {
    Begin({AMission("m1", {Goals({AStep("a"), New("Step", "'saveProgress': true")})})});
    Get().Start();
    // A new, empty record replaces the one that the running objectives began with. Their progress
    // has to go into the new one, or it would be missing from the next save.
    auto fresh = Make<ObjectivesComponentData>();
    Get().GetFirstComponent<ObjectivesComponent>()->DataProperty()->SetValue(fresh);
    Take({"Step"});
    EXPECT_TRUE(As<StepData>(fresh->objectivesData["Step"])->isDone);
}

TEST_F(MissionTest, ClearingTheSaveInTheMiddleOfARunLeavesNoOldMission) {
    Begin({AMission("m1", {Goals({AStep("a")}), Pay({Gold(100)})})});
    Get().Start();
    Handle<MissionBase> old(&Get());
    Core::Data()->ClearAllAndReinitialize();
    // The handle turns empty when the old mission is destroyed. The state of the core is checked
    // as well, so the test does not go on halfway through the restart.
    RunUntil([&] {
        return !old && Core::IsInitialized() && !Core::IsDeinitializing() && !Core::IsInitializing();
    });
    EXPECT_EQ(Get().Status(), MissionStatus::NotStarted);
    std::int64_t before = Balance();
    // The reinitialized core did not pass through Launch, so tracking is started here by hand.
    Get().StartTracking();
    Get().Start();
    Take({"a"});
    // Exactly one payment: an old mission still listening for "a" would add its own 100.
    EXPECT_EQ(Balance(), before + 100);
}

} // namespace

} // namespace Nembrio::Missions
