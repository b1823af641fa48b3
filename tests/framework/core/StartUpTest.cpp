/*
 * Starts, stops and restarts the core with different sets of services and checks the order, the
 * messages and what is left afterwards. Small services described here note their starts and stops
 * in a shared list; two assets services stand for a slow and a never quite ready one and are
 * chosen through the configuration. Which of the noting services exist depends on the test filter
 * the program was started with. Most failures are checked through the callback of the start, which
 * the fixture records.
 */
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/services/CoreService.h"
#include "framework/core/services/IAssetsService.h"
#include "framework/core/services/IInputService.h"
#include "framework/core/services/ITarselHostService.h"
#include "tests/support/CoreTest.h"

namespace Nembrio::StartUpTests {

using engine::ClassOf;
using Texts = std::vector<std::string>;

// Nothing here empties the list, so the tests that compare it need a process in which no other
// test has written to it.
Texts steps;

// Every described service of a program starts, so these are services only in the tests that want them.
bool Runs(std::string_view test) {
    // Looks at the filter's text, not at the running test. A filter of
    // StartUpTest.OrderFollowsTheDeclarationsAndTheStopRunsBackwards contains StartUpTest.Order
    // and turns those services on; a bare * turns on none, so these tests have to be run by name.
    return engine::Contains(GTEST_FLAG_GET(filter), "StartUpTest." + std::string(test));
}

// Notes its start, with the facade services that run by then, and its stop.
class Noting : public CoreService {
protected:
    // G2 starting while both facade services run is noted as "G2 host input"; a stop gets a tilde
    // in front.
    void Initialize() override { steps.push_back(std::string(GetClass().ShortName()) + Running()); }
    void Deinitialize() override { steps.push_back("~" + std::string(GetClass().ShortName()) + Running()); }

private:
    static std::string Running() {
        return std::string(Core::TarselHost()->IsInitialized() ? " host" : "") +
               (Core::Input()->IsInitialized() ? " input" : "");
    }
};

class IConsent : public virtual ICoreService {};
// The mark makes the interface the type its services are known by, so two classes that implement
// it get in each other's way.
DESCRIBE(IConsent) {
    c.With(Initialization::ServiceIdentifyingType{});
}

// Defines a noting service and describes it as one only when its test is named in the filter.
// Otherwise it returns early with a plain base, so the class exists but is not started. The third
// argument is pasted behind the Base call and may be empty; further arguments become additional
// bases, with the comma added only when there are any.
#define SERVICE(Name, test, declaration, ...)                        \
    class Name : public Noting __VA_OPT__(, public __VA_ARGS__) {    \
        DESCRIBED(Name)                                              \
    };                                                               \
    DESCRIBE(Name) {                                                 \
        if (!Runs(test)) return void(c.Base<engine::Described>());   \
        c.Base<CoreService __VA_OPT__(, __VA_ARGS__)>() declaration; \
    }

// The three differ in what they declare: G1 wants to come after the host, G2 says nothing, and G3
// requires the input service. Below them, two services share one interface, one asks for a class
// that doesn't exist, and Hen and Egg require each other.
SERVICE(G1, "Order", .With(InitializeAfterServices{ClassOf<Orvane::ITarselHostService>()}))
SERVICE(G2, "Order", )
SERVICE(G3, "Order", .With(RequiredServices{ClassOf<Input::IInputService>()}))

SERVICE(OneConsent, "Redundant", , IConsent)
SERVICE(OtherConsent, "Redundant", , IConsent)
SERVICE(NeedsConsent, "Redundant", .With(RequiredServices{ClassOf<IConsent>()}))
SERVICE(NeedsNobody, "Missing", .With(RequiredServices{"Nembrio.Nobody"}))

SERVICE(Hen, "Cycle", .With(RequiredServices{"Nembrio.StartUpTests.Egg"}))
SERVICE(Egg, "Cycle", .With(RequiredServices{ClassOf<Hen>()}))

// Takes three frames for its start and its stop; throws instead while it is out of luck.
class SlowAssets : public AsyncCoreService, public Assets::IAssetsService {
    DESCRIBED(SlowAssets)

public:
    // Static, because the core creates the service itself and a test has no instance to set it on.
    // It keeps its value between starts until a test changes it.
    inline static bool isOutOfLuck = false;

protected:
    void Initialize(std::function<void(bool)> onFinished) override {
        // Leaves without calling onFinished, so the core has to learn of the failure from the
        // exception.
        if (isOutOfLuck) throw std::runtime_error("no luck");
        engine::AfterReal(0.05, [onFinished] { onFinished(true); });
    }
    void Deinitialize(std::function<void()> onDone) override { engine::AfterReal(0.05, onDone); }
};
DESCRIBE(SlowAssets) {
    c.Base<AsyncCoreService, Assets::IAssetsService>();
    // Both have to run before this service begins, so a failure here happens with other services
    // already started.
    c.With(RequiredServices{ClassOf<Orvane::ITarselHostService>(), ClassOf<Input::IInputService>()});
}

// Starts at once, but is ready for use only when somebody says so.
class LateAssets : public engine::Described, public Assets::IAssetsService {
    DESCRIBED(LateAssets)

public:
    // Never true, so a core that waited for it would not finish its start.
    bool IsInitialized() const override { return false; }
    void StartService() override { steps.push_back("start"); }
    void StopService() override { steps.push_back("stop"); }
};
DESCRIBE(LateAssets) {
    c.Base<engine::Described, Assets::IAssetsService>();
    c.With(RequiredServices{ClassOf<Orvane::ITarselHostService>()});
}

class StartUpTest : public CoreTest {
protected:
    // An empty configuration is the default; a test that needs another one sets it before it
    // starts the core.
    StartUpTest() { UseConfig("{}"); }

    // The extra text is placed in front of servicesConfig, so it has to end with a comma.
    void UseSlowAssets(const std::string& more = "") {
        UseConfig(R"({"servicesFacade": {)" + more +
                  R"("servicesConfig": {"assetsServiceType": "Nembrio.StartUpTests.SlowAssets"}}})");
    }
    // What the callback was told.
    std::vector<bool> Start() {
        // Shared with the callback, which may still be called after this function has returned. A
        // list rather than a flag, so that a missing or a repeated call shows: a proper refusal
        // gives exactly one false.
        auto told = std::make_shared<std::vector<bool>>();
        Log::Create();
        Core::Initialize([told](bool succeeded) { told->push_back(succeeded); });
        // Leaves ample time for the slow service, which needs 0.05 seconds.
        RunSeconds(0.3);
        return *told;
    }
    void ExpectOneHost() {
        EXPECT_EQ(engine::scenes.FindAll<engine::EventDispatcher>().size(), 1u);
        int hosts = 0;
        for (auto component : engine::scenes.FindAll<engine::Transform>(true))
            hosts += component->Object().Name() == "TarselHost";
        EXPECT_EQ(hosts, 1);
        int updates = 0;
        // A left-over host may also show only by its work: if two drove the event, three frames
        // would give more than three updates.
        engine::Subscription counting = Core::TarselHost()->Update.Add([&] { ++updates; });
        RunFrames(3);
        EXPECT_EQ(updates, 3);
    }
};

TEST_F(StartUpTest, OrderFollowsTheDeclarationsAndTheStopRunsBackwards) {
    EXPECT_TRUE(Core::GetService<G2>()); // the first use starts everything
    StopCore();
    // G1 needs only the host and starts before the input service runs. G2 declares nothing and
    // still comes after both. The stops mirror this, and each service still finds running what ran
    // at its start.
    EXPECT_EQ(steps, (Texts{"G1 host", "G2 host input", "G3 host input", "~G3 host input", "~G2 host input",
                            "~G1 host"}));
    // The first use started everything, but after a stop the same call returns nothing and starts
    // nothing.
    EXPECT_FALSE(Core::GetService<G2>());
    EXPECT_FALSE(Core::TarselHost());
}

TEST_F(StartUpTest, RedundantServicesRefuseTheStart) {
    // Each implementation in the message is followed by a comma and a space, the last one too.
    Expect("Redundant implementations found of required service types:\n'Nembrio.StartUpTests.IConsent': "
           "'Nembrio.StartUpTests.OneConsent', 'Nembrio.StartUpTests.OtherConsent', ");
    EXPECT_EQ(Start(), std::vector{false});
    EXPECT_FALSE(Core::TarselHost());
    EXPECT_FALSE(Core::GetService<OneConsent>());
}

TEST_F(StartUpTest, MissingServicesRefuseTheStart) {
    Expect("Missing required services: 'Nembrio.Nobody'.");
    EXPECT_EQ(Start(), std::vector{false});
}

TEST_F(StartUpTest, AClassNameThatThrowsFailsTheStartInsteadOfStallingIt) {
    // The setting lets the bad class name surface as an exception in the middle of the start. The
    // callback must still be told, and the core must not remain in its starting state.
    UseConfig(R"({"diagnostics": {"throwExceptions": true},
                  "servicesFacade": {"servicesConfig": {"assetsServiceType": "Assets`1[[Nobody]]"}}})");
    Expect("Invalid type name");
    EXPECT_EQ(Start(), std::vector{false});
    EXPECT_FALSE(Core::IsInitializing());
}

TEST_F(StartUpTest, CycleFailsAndMayBeTriedAgain) {
    // The second round shows that a failed start leaves nothing behind that would block or change
    // the next one.
    for (int attempt = 0; attempt < 2; ++attempt) {
        Expect("Cyclic dependency between services found");
        EXPECT_EQ(Start(), std::vector{false});
        EXPECT_FALSE(Core::IsInitializing());
    }
}

TEST_F(StartUpTest, ASlowServiceIsWaitedForAndARestartLeavesOneHost) {
    UseSlowAssets();
    Core::Initialize();
    EXPECT_TRUE(Core::IsInitializing());
    // The slow service keeps the first start busy, so this one comes too early. It is refused
    // without its callback being called.
    Core::Initialize([](bool) { ADD_FAILURE() << "a refused start calls nobody"; });
    RunUntil([] { return Core::IsInitialized(); });

    // Starts anew from within the callback of the stop. The half second that follows covers the
    // slow stop and the slow start, each 0.05 seconds.
    Core::Deinitialize([] { Core::Initialize(); });
    EXPECT_TRUE(Core::IsDeinitializing());
    RunSeconds(0.5);
    EXPECT_TRUE(Core::IsInitialized());
    ExpectOneHost();
}

TEST_F(StartUpTest, AServiceThatGetsReadyLaterHasStartedAndIsStopped) {
    UseConfig(
        R"({"servicesFacade": {"servicesConfig": {"assetsServiceType": "Nembrio.StartUpTests.LateAssets"}}})");
    // The start succeeds although the service never says that it is initialized, and the stop
    // reaches it all the same.
    EXPECT_EQ(Start(), std::vector{true});
    StopCore();
    EXPECT_EQ(steps, (Texts{"start", "stop"}));
}

TEST_F(StartUpTest, AStartAfterAFailedOneStopsWhatWasLeft) {
    UseSlowAssets();
    SlowAssets::isOutOfLuck = true;
    Expect("no luck");
    Expect("Service that failed to initialize is 'Nembrio.StartUpTests.SlowAssets'");
    EXPECT_EQ(Start(), std::vector{false});

    // The second start finds the services left by the failed one. Had it not stopped them first,
    // ExpectOneHost would find two hosts or too many updates.
    SlowAssets::isOutOfLuck = false;
    EXPECT_EQ(Start(), std::vector{true});
    ExpectOneHost();
}

TEST_F(StartUpTest, AnIgnoredFailureLetsTheOthersStart) {
    // The failure is still logged, but it no longer decides the result of the start.
    UseSlowAssets(R"("ignoredInitializationFailureTypes": ["Nembrio.StartUpTests.SlowAssets"],)");
    SlowAssets::isOutOfLuck = true;
    Expect("no luck");
    EXPECT_EQ(Start(), std::vector{true});
}

TEST_F(StartUpTest, APatchReachesTheLoggerAfterARestart) {
    const std::string key = R"("Nembrio.FilteredLoggerConfigurator.LoggerConfiguratorConfigNode, Nembrio")";
    StartCore("{" + key + ": {}}");
    RestartCore();
    engine::LogCollector written;
    // Logged before the patch and so filtered out; the same kind of message passes after the
    // patch, without another restart. This shows that the update reaches the logger in use and not
    // the one from before the restart.
    Log::Info("dropped");
    Core::Config()->Update(*Serialization::Json::GetPropertyTreeFromJson(
        "{" + key + R"(: {"releaseBuildFilterSettings": {"typeFilter": 7}}})"));
    Log::Info("written");
    Texts lines;
    for (const engine::LogLine& line : written.Take()) lines.push_back(line.text);
    EXPECT_EQ(std::ranges::count(lines, "dropped"), 0);
    EXPECT_EQ(std::ranges::count(lines, "written"), 1);
}

} // namespace Nembrio::StartUpTests
