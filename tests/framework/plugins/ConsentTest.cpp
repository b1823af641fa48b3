/*
 * Follows consent from the question to the stored status and on to what is recorded: a yes lets
 * events and crash lines reach their files, while an open question or a no keeps them out. The
 * fixture asks through the consent service, answers with simulated keys or scripted dialogs, and
 * reads the statuses back as a row of letters. Restarting the core shows what was really stored.
 * Replaced device parts, cut data and wrong configuration have to be in place before the core
 * starts.
 */
#include "engine/device/AdvertisingId.h"
#include "engine/device/AnalyticsSink.h"
#include "engine/device/Device.h"
#include "engine/device/Dialogs.h"
#include "framework/core/services/CoreService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/plugins/advertisingid/IAdvertisementsService.h"
#include "framework/plugins/advertisingid/IAdvertisingIdService.h"
#include "framework/plugins/consent/IConsentService.h"
#include "framework/plugins/firebase/IFirebaseCrashlyticsService.h"
#include "framework/plugins/firebase/IFirebaseRemoteConfigService.h"
#include "framework/plugins/firebase/IFirebaseService.h"
#include "framework/ui/dialogs/MessageDialogWindow.h"
#include "framework/ui/localization/Label.h"
#include "tests/framework/plugins/PluginsTest.h"

namespace Nembrio::Privacy {
namespace {

using engine::Answer;
using enum ConsentStatus;
using enum ConsentType;

// Needs the remote values, as services of the game do.
class RemoteReader : public CoreService {
    DESCRIBED(RemoteReader)

public:
    // Stays false unless Initialize has run and found the remote configuration already
    // initialized.
    bool foundItStarted = false;

private:
    void Initialize() override {
        foundItStarted = Core::GetService<Firebase::IFirebaseRemoteConfigService>()->IsInitialized();
    }
    void Deinitialize() override {}
};
DESCRIBE(RemoteReader) {
    c.Base<CoreService>().With(RequiredServices{engine::ClassOf<Firebase::IFirebaseRemoteConfigService>()});
}

class ConsentTest : public PluginsTest {
protected:
    static constexpr const char* automaticNotice = R"({"consentTypeViewConfigurations": [
        {"consentViewTypeName": "Nembrio.Privacy.PrivacyPolicyView", "askForConsentAutomatically": true}]})";

    void StartWithConsentNode(const std::string& changes) {
        Start("{}", "{}", "{\"consent\": " + changes + "}");
    }

    static IConsentService& Consent() { return *Core::GetService<IConsentService>(); }
    static Firebase::IFirebaseService& Statistics() {
        return *Core::GetService<Firebase::IFirebaseService>();
    }
    // A letter for each single type: unknown, granted or denied.
    static std::string Statuses() {
        std::string letters;
        // The status serves as the index: Unknown 0, Granted 1, Denied 2, so the order of the enum
        // matters. In "ugudu" the second letter, Analytics, is granted and the fourth is denied.
        for (ConsentType type : SingleConsentTypes) letters += "ugd"[int(Consent().GetConsentStatus(type))];
        return letters;
    }
    static std::string FileText(const char* name) {
        // A missing file reads as empty text, so Record counts 0 lines when nothing was ever
        // written.
        return engine::ReadText(engine::folders.data / name).value_or("");
    }
    // Writes an event and a crash line, and answers how many lines the two files then have.
    static std::pair<int, int> Record() {
        // Each call adds a line to both files while consent holds, so the counts include this
        // call: the first gives 1 and 1, the next 2 and 2.
        Statistics().LogEvent("lap");
        Core::GetService<Firebase::IFirebaseCrashlyticsService>()->LogMessage("skid");
        return {std::ranges::count(FileText("analytics.jsonl"), '\n'),
                std::ranges::count(FileText("crashes.txt"), '\n')};
    }

    // Answers what the dialog says.
    std::string Ask() {
        // The answer is kept in the field because the question stays open after Ask returns; the
        // test then presses a key and looks at it. With no message dialog in focus the text is
        // empty.
        answer = Consent().AskForConsentAsync(PlayerConsentTypes);
        RunSeconds(1);
        auto dialog = engine::As<UI::MessageDialogWindow>(Core::UI()->GetCurrentFocusedWindow());
        return dialog ? dialog->message->Text() : "";
    }

    Answer<ConsentViewResult> answer;
};

TEST_F(ConsentTest, RecordsAreKeptOnlyBetweenAYesAndANo) {
    Start();
    EXPECT_EQ(Statuses(), "uuudu");
    EXPECT_EQ(Record(), std::pair(0, 0));
    EXPECT_FALSE(std::filesystem::exists(engine::folders.data / "analytics.jsonl"));

    EXPECT_TRUE(Ask().ends_with("They aren’t being kept now."));
    Hit(Key::Escape);
    RunSeconds(1);
    EXPECT_TRUE(answer.IsDone());
    EXPECT_EQ(Statuses(), "uuudu");

    Ask();
    // The refusing button has the focus first, so Right is needed to reach the agreeing one. A
    // lone confirmation, as with the pad below, means no.
    Hit(Key::Right);
    Hit(Key::Return);
    RunSeconds(1);
    EXPECT_EQ(Statuses(), "ugudu");
    EXPECT_EQ(Record(), std::pair(1, 1));
    // The status reaches the preferences file some time after it is set, and the restart below
    // must find it there.
    RunUntil([] { return FileText("preferences").find("consent_status_Analytics") != std::string::npos; });

    Restart();
    EXPECT_EQ(Record(), std::pair(2, 2));
    EXPECT_TRUE(Ask().ends_with("They’re being kept now."));
    Hit(Key::Escape);
    RunSeconds(1);
    EXPECT_EQ(Statuses(), "ugudu");

    Ask();
    HitPad("a");
    EXPECT_EQ(Record(), std::pair(2, 2));
    Restart();
    EXPECT_EQ(Statuses(), "ududu");
    EXPECT_EQ(Record(), std::pair(2, 2));
}

TEST_F(ConsentTest, ManagementAnnouncesOnlyWhatChanged) {
    Start();
    subscriptions.push_back(
        Consent().ConsentStatusChanged.Add([this](ConsentType type, ConsentStatus status) {
            notes.push_back(engine::Format("{0} {1}", InWords(type), InWords(status)));
        }));
    // The handler above is already listening, yet setting statuses directly leaves no note. The
    // management then refuses Analytics and leaves Profiling granted: five states in the answer,
    // one announcement.
    Consent().SetConsentStatus(Analytics | Profiling, Granted);
    answer = Consent().OpenConsentManagementAsync();
    RunSeconds(1);
    Hit(Key::Return);
    RunSeconds(1);
    EXPECT_EQ(answer.Value().ConsentsStates.size(), 5);
    EXPECT_EQ(notes, Notes{"Analytics Denied"});
    EXPECT_EQ(Statuses(), "udgdu");

    Expect("in form of bitmask");
    // Several types can be set in one call but not read in one: the error is logged and Unknown
    // comes back.
    EXPECT_EQ(Consent().GetConsentStatus(Analytics | Profiling), Unknown);
}

TEST_F(ConsentTest, TheAutomaticNoticeIsShownOnceWithEitherStorage) {
    std::vector<std::string>& asked = engine::ScriptedDialogs::Get().asked;
    for (std::string storage : {"PlayerPrefsConsentStatusData", "DataServiceConsentStatusData"}) {
        SCOPED_TRACE(storage);
        asked.clear();
        // The list of questions is cleared for each storage but not for each start, so a size of 1
        // after the second start means that the stored statuses spared the question. The second
        // storage asks again, as it does not see what the first has kept.
        for (int start = 0; start < 2; ++start) {
            Config::ConfigTools::LoadConfig()
                ->GetProperty("consent/consentStatusDataTypeName")
                ->SetValue("Nembrio.Privacy.Data." + storage);
            StartWithConsentNode(automaticNotice);
            EXPECT_EQ(Statuses(), "gggdg");
            EXPECT_EQ(asked.size(), 1);
            StopCore();
        }
    }
}

TEST_F(ConsentTest, TheNoticeTakesBackNoRefusal) {
    // Written before the start, under the key that the preferences storage uses. The notice then
    // grants the unknown types around it, and the second letter stays d.
    engine::preferences.SetInt("consent_status_Analytics", int(Denied));
    StartWithConsentNode(automaticNotice);
    EXPECT_EQ(Statuses(), "gdgdg");
}

TEST_F(ConsentTest, ANoticeThatCannotBeShownGrantsNothing) {
    struct Broken : engine::ScriptedDialogs {
        Answer<> Notice(engine::PrivacyNotice) override { return Answer<>::Failed("no screen"); }
    };
    engine::Device::Use<engine::Dialogs>(*new Broken);
    // The start goes through although its automatic notice fails; the question from Ask then gets
    // the error as part of its answer.
    StartWithConsentNode(automaticNotice);
    Ask();
    EXPECT_EQ(answer.Value().Error, "no screen");
    EXPECT_EQ(Statuses(), "uuudu");
}

TEST_F(ConsentTest, AWrongConfigurationIsReportedAndKeepsNoStatistics) {
    const std::string unsupported = "Unable to ask for consent. Unsupported consent type.";
    struct Case {
        std::string name, view, error;
        Notes logged;
    };
    const Case cases[] = {
        {"no node", "", unsupported, {"'ConsentConfigNode' is not set up.", "unable to ask"}},
        {"unknown view", "No.View", unsupported, {"view type 'No.View' not found", "unable to ask"}},
        {"view for other types",
         "Nembrio.Privacy.AdvertisingIdentifierConsentView",
         "Configuration error. Invalid consent type for view.",
         {"does not support consent types"}}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        engine::Device::Get<engine::AnalyticsSink>().SetConsent(true); // as an earlier run may have left it
        for (const std::string& line : c.logged) Expect(line);
        auto config = Config::ConfigTools::LoadConfig();
        config->GetProperty("consent/consentTypeViewConfigurations/0/consentViewTypeName")->SetValue(c.view);
        if (c.view.empty()) config->RemovePropertyTree("consent");
        Start();
        Ask();
        EXPECT_EQ(answer.Value().Error, c.error);
        // Start must take back the consent set on the sink above, or the event would be written.
        EXPECT_EQ(Record(), std::pair(0, 0));
        StopCore();
    }
}

TEST_F(ConsentTest, ADamagedContainerEndsTheWaitWithUnknownStatuses) {
    const std::string node =
        R"({"consentStatusDataTypeName": "Nembrio.Privacy.Data.DataServiceConsentStatusData"})";
    StartWithConsentNode(node);
    Consent().SetConsentStatus(Analytics, Granted);
    StopCore();
    std::string stored = engine::preferences.GetText("chunk_0_0");
    engine::preferences.SetText("chunk_0_0", stored.substr(0, stored.size() / 2));
    for (const char* line :
         {"Unable to deserialize data", "Saved invalid data dump", "Marking container as corrupted"})
        Expect(line);
    StartWithConsentNode(node);
    ASSERT_FALSE(Core::Data()->IsDataFormatCorrect("Local"));
    // Checked with no frame run: data that cannot be read must not leave the question waiting. The
    // Analytics consent granted before is lost with it.
    EXPECT_TRUE(Consent().AskForConsentAsync(AdvertisingIdentifier).IsDone());
    EXPECT_EQ(Statuses(), "uuudu");
}

TEST_F(ConsentTest, WaitersShareOneFetchOfTheIdentifierAndFindItsStatus) {
    struct Slow : engine::AdvertisingId {
        // Hands out an unfinished answer and keeps one in the list, which the test completes later
        // through Give. Both have to share one state.
        Answer<engine::AdvertisingIdInfo> Fetch() override { return fetches.emplace_back(); }
        engine::AdvertisingIdInfo Current() override { return {}; }
        std::vector<Answer<engine::AdvertisingIdInfo>> fetches;
    };
    Slow& device = *new Slow;
    engine::Device::Use<engine::AdvertisingId>(device);
    Start();
    Note(Core::GetService<AdvertisingId::IAdvertisingIdService>()->ConsentStatusChanged, "changed");
    answer = Consent().AskForConsentAsync(AdvertisingIdentifier);
    ASSERT_EQ(device.fetches.size(), 1);
    engine::AdvertisingIdInfo info;
    info.id = "the id";
    device.fetches[0].Give(info);
    RunSeconds(1);
    EXPECT_EQ(answer.Value().ConsentsStates, (ConsentStates{{AdvertisingIdentifier, Granted}}));

    auto status =
        Core::GetService<Advertisements::IAdvertisementsService>()->GetAdvertisingIdentifierStatusAsync();
    answer = Consent().AskForConsentAsync(AdvertisingIdentifier);
    // All fetches get the value, the first for a second time, so nothing here depends on how many
    // the two waiters caused.
    for (const auto& fetch : device.fetches) fetch.Give(info);
    RunSeconds(1);
    EXPECT_EQ(status.Value()->advertisingIdentifier, "the id");
    EXPECT_EQ(notes.size(), 1); // an equal status is no change
}

TEST_F(ConsentTest, TheFullestLogHoldsNeitherIdentifierNorReceipt) {
    // Has to exist before Start to catch the lines logged during it.
    engine::LogCollector lines;
    Start("{}", "{}", R"({"Nembrio.FilteredLoggerConfigurator.LoggerConfiguratorConfigNode, Nembrio":
        {"releaseBuildFilterSettings": {"typeFilter": 7}}})");
    Consent().AskForConsentAsync(AdvertisingIdentifier);
    Core::Plugins()->Tracking().LogGABusinessEvent("EUR", 299, "item", "no_ads", "shop", "the receipt");
    std::string log;
    for (const engine::LogLine& line : lines.Take()) log += line.text;
    // These two lines must be in the log, or the checks for the identifier and the receipt would
    // pass on an empty one.
    EXPECT_NE(log.find("OnAdvertisingIdInfoReceived"), log.npos);
    EXPECT_NE(log.find("Business Event"), log.npos);
    EXPECT_EQ(log.find(engine::Device::Get<engine::AdvertisingId>().Current().id), log.npos);
    EXPECT_EQ(log.find("the receipt"), log.npos);
}

TEST_F(ConsentTest, EventsCarryPlainValuesAndSomeAreSentOnlyOnce) {
    GiveConsent();
    Start();
    using engine::Value;
    // The date is left out, a value without content becomes null and the enum becomes its number,
    // 2 for Denied.
    Statistics().LogEvent("lap", {{"level", Value::Of(3)},
                                  {"time", Value::Of(12.5)},
                                  {"kind", Value::Of(Denied)},
                                  {"when", Value::Of(engine::DateTime())},
                                  {"name", Value()}});
    Statistics().LogEventOnce("first");
    Restart();
    Statistics().LogEventOnce("first");
    std::string text = FileText("analytics.jsonl");
    EXPECT_NE(text.find(R"({"level":3,"time":12.5,"kind":2,"name":null})"), text.npos) << text;
    // One line for lap and one for first: that it was sent is remembered across the restart.
    EXPECT_EQ(std::ranges::count(text, '\n'), 2);
}

TEST_F(ConsentTest, CutRemoteValuesFailTheFetchButNotTheStart) {
    AddContent("device/remote-values.json", R"({"CONTINUE_REW)");
    Expect("The remote values cannot be read");
    LayOverPlugins("{}", R"({"noAdsStoreItem": ""})");
    // The listener is added once the start has succeeded, so the failure has to come later than
    // that for the wait below to end.
    engine::Subscription started = Core::InitializationSucceeded.Add([this] {
        Note(Core::GetService<Firebase::IFirebaseRemoteConfigService>()->RemoteConfigLoadingFailed, "failed");
    });
    StartCore();
    RunUntil([this] { return !notes.empty(); });
    EXPECT_TRUE(Core::GetService<RemoteReader>()->foundItStarted);
}

TEST_F(ConsentTest, AnAnalyticsBridgeThatThrowsStopsTheCore) {
    struct Broken : engine::AnalyticsSink {
        Answer<std::string> FetchInstanceId() override { throw std::runtime_error("no analytics"); }
        void LogEvent(std::string_view, const Values&) override {}
        void SetConsent(bool) override {}
        void SetUserId(std::string) override {}
        void SetUserProperty(std::string, std::string) override {}
    };
    engine::Device::Use<engine::AnalyticsSink>(*new Broken);
    Expect("no analytics");
    Expect("Service that failed to initialize is 'Nembrio.Firebase.AndroidFirebaseService'");
    LayOverPlugins("{}", R"({"noAdsStoreItem": ""})");
    // Initialize is called directly, because here the start has to fail. The wait ends with either
    // outcome, so the last check decides.
    Core::Initialize();
    RunUntil([] { return !Core::IsInitializing(); });
    EXPECT_FALSE(Core::IsInitialized());
}

} // namespace
} // namespace Nembrio::Privacy
