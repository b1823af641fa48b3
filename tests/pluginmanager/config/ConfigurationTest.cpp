/*
 * Runs the whole way of the configuration, from the local parameter file over documents of a real
 * test server to the parameters the game reads. A test first ships the local file, then sets what
 * the server answers, and only then starts the manager with Begin(). Refresh() loads again and
 * waits for success or failure. The fixture counts the events from before the start, so the tests
 * can tell one outcome from the other and see that the manager gets ready only once.
 */
#include "engine/base/Hash.h"
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/config/PlistLocalConfig.h"
#include "pluginmanager/config/PublisherConfig.h"
#include "pluginmanager/config/XmlLoader.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "tests/pluginmanager/support/PluginManagerTest.h"
#include "tests/support/TestServer.h"

namespace PM {
namespace {

using namespace engine;

// The memory is the only part that the tests vary.
class SmallMachine : public Machine {
public:
    std::string Model() override { return ""; }
    std::string Processor() override { return ""; }
    int ProcessorCount() override { return 1; }
    int ProcessorMHz() override { return 1; }
    int MemoryMB() override { return memoryMB; }
    std::string System() override { return ""; }
    std::string SystemFamily() override { return ""; }
    std::string SystemVersion() override { return ""; }

    // More than both memory limits used below, so rules about small machines do not apply unless a
    // test lowers it.
    int memoryMB = 8000;
};

// A plug-in manager whose documents come from a server.
class ConfigurationTest : public PluginManagerTest {
protected:
    ConfigurationTest() {
        application.version = "1.1";
        Device::Use<Machine>(machine);
        // These are added before any start, since the ready event comes during Begin() and would
        // otherwise be missed.
        ready = PluginManager::PluginManagerIsReadyEvent.Add([this] { ++timesReady; });
        refreshed = PluginManager::RefreshConfigSuccessEvent.Add([this] { ++timesRefreshed; });
        failed = PluginManager::RefreshConfigFailEvent.Add([this] { ++timesFailed; });
    }

    // Must run before Begin(), which reads this file. The server's address is known only at run
    // time, so the file is built here. Names of further documents are looked up under ftp_url,
    // which makes "polish" the path /polish. Additional entries go in at the end of the
    // dictionary.
    void ShipParameters(const std::string& more = "") {
        std::string text = "<plist><dict>";
        for (auto [key, value] :
             {std::pair("isLandscape", std::string("true")),
              std::pair("xmlUpdateInterval_hours", std::string("2")),
              std::pair("appId", std::string("town.test")),
              std::pair("xmlUrl", server.Address("/main.xml?player=7")),
              std::pair("ftp_url", server.Address("/")), std::pair("Facebook_appId", std::string("x")),
              std::pair("PM_GPGS_AUTO_LOGIN", std::string("FALSE")), // nobody answers here
              std::pair("PM_DEBUG_ON", std::string("false"))})
            text += Entry(key, value);
        AddContent(localFile, text + more + "</dict></plist>");
    }
    static std::string Entry(const std::string& key, const std::string& value) {
        return "<key>" + key + "</key><string>" + value + "</string>";
    }

    // Values are written with spaces around them and expected back without, so each test also
    // checks the trimming. Nothing is escaped, so values must be valid XML text.
    static std::string Document(const TextMap& parameters) {
        std::string text = "<config>\n";
        for (const auto& [key, value] : parameters) text += "<" + key + "> " + value + " </" + key + ">\n";
        return text + "<!-- the end -->\n</config>";
    }
    void Serve(const std::string& path, const TextMap& parameters) { server.On(path, Document(parameters)); }

    // The answers come over a real connection, so it waits for the manager to be ready instead of
    // running a fixed number of frames.
    void Begin() {
        Surroundings::Permit();
        PluginManager::StartPluginManager();
        WaitUntil([] { return PluginManager::IsPluginManagerReady(); });
    }
    void Refresh() {
        // Noted before the call, because the outcome could otherwise arrive unnoticed. Success and
        // failure both end the wait, so a test has to check which one it was.
        int before = timesRefreshed + timesFailed;
        PluginManager::RefreshConfig();
        WaitUntil([&] { return timesRefreshed + timesFailed > before; });
    }
    // Lists all requests since the server began, in their order and without the part after the
    // question mark. The list is not emptied between steps, so later expectations repeat the
    // earlier paths.
    std::string Asked() const {
        std::string paths;
        for (const TestRequest& request : server.Requests()) paths += request.path + " ";
        return paths;
    }

    static inline const std::string localFile = "PluginManager/AndroidParams/androidLocalParameters.xml";
    TestServer server;
    SmallMachine machine;
    int timesReady = 0;
    int timesRefreshed = 0;
    int timesFailed = 0;
    Subscription ready, refreshed, failed;
};

TEST_F(ConfigurationTest, EachDocumentMayNameAFurtherOne) {
    // The country comes from the locale, so this must be set before the start. It holds for the
    // whole process.
    setenv("LC_ALL", "pl_PL.UTF-8", 1);
    ShipParameters();
    // Several rules compete here. With 8000 MB the two about memory do not apply, and the one for
    // the country wins over ADS_CAMPAIGN, so "usual" is never asked for.
    TextMap main{{"ADS_CAMPAIGN", "usual"},
                 {"LOCATION_CAMPAIGN_PL", "polish"},
                 {"ADS_CAMP_MEMORY_4096", "small"},
                 {"ADS_CAMP_MEMORY_2048", "smaller"},
                 {"both", "main"}};
    Serve("/main.xml", main);
    Serve("/small", {{"both", "small"}, {"own", "small"}});
    Serve("/polish", {{"ADS_CAMPAIGN", "itself"}, {"LOCATION_CAMPAIGN_PL", "polish"}, {"own", "polish"}});
    Begin();
    EXPECT_EQ(Asked(), "/main.xml /polish ") << "one that names itself ends the chain";
    EXPECT_EQ(PluginManager::GetRemoteParameter("own"), "polish");
    EXPECT_EQ(PluginManager::GetRemoteParameter("both"), "main") << "the earlier document counts";

    // 3000 MB lies below 4096 but above 2048, so "small" is chosen and "smaller" is not. The rule
    // about memory also goes before the one for the country.
    machine.memoryMB = 3000;
    Refresh();
    EXPECT_EQ(Asked(), "/main.xml /polish /main.xml /small ");
    EXPECT_EQ(PluginManager::GetRemoteParameter("own"), "small");
    EXPECT_EQ(timesReady, 1);

    // Whatever the rule is called, this is where it leads.
    machine.memoryMB = 8000;
    // For the tier, PL stands in "east", and the document is named after the key, not after its
    // value x. Tiers that are no JSON do not stop the other rules. The list of countries accepts
    // "pl" in small letters. The rule for the device type goes before ADS_CAMPAIGN, and
    // ADS_CAMPAIGN_URL holds a complete address. The last case applies because this game is 1.1
    // and the store has 1.0.
    for (auto [campaign, parameters] : std::vector<std::pair<std::string, TextMap>>{
             {"ADS_CAMPAIGN_EAST",
              {{"PM_TIERS", R"({"west": ["DE"], "east": ["CZ", "PL"]})"}, {"ADS_CAMPAIGN_EAST", "x"}}},
             {"last", {{"PM_TIERS", "no JSON"}, {"OVERRIDED_URL", "last"}}},
             {"near",
              {{"ADS_CAMPAIGN", "a"},
               {"LOCATION_CAMPAIGN", "near"},
               {"LOCATIONS_FOR_CHANGE_CAMPAIGN", "CZ;pl"}}},
             {"device", {{"ADS_CAMPAIGN_Unknown", "device"}, {"ADS_CAMPAIGN", "a"}}},
             {"whole", {{"ADS_CAMPAIGN_URL", server.Address("/whole")}}},
             {"review", {{"ACTUAL_VERSION_ON_APPSTORE", "1.0"}, {"REVIEW_CAMPAIGN", "review"}}}}) {
        // The document must be in place before the refresh asks for it.
        Serve("/" + campaign, {{"own", campaign}});
        PluginManager::RefreshConfig(parameters);
        WaitUntil([&] { return PluginManager::GetRemoteParameter("own") == campaign; });
    }
    // Still true from the last case above, where the game is newer than the store.
    EXPECT_TRUE(PluginManager::IsInReview());
}

TEST_F(ConfigurationTest, TheLastGoodDocumentServes) {
    // Half a second is far below the 5 seconds of the silent reply, so a refresh that waits for
    // the whole answer is noticed.
    ShipParameters(Entry("timeout", "0.5"));
    std::string good = Document({{"price", "10"}, {"other", "1"}});
    server.On("/main.xml", good);
    Begin();
    EXPECT_TRUE(PluginManager::IsConfigDownloaded());
    // The copy is named after the address without its question mark and what follows.
    Path copy = XmlLoader::GetXmlDirectoryPath() / Md5(server.Address("/main.xml"));
    // The copy may be written after the manager is ready. Without this wait the first bad reply
    // could come before there is anything to fall back on.
    WaitUntil([&] { return Exists(copy); });

    // One of these breaks off in the middle of sending and the other answers too late. The half
    // document in the list below differs from the first, as it is sent completely.
    TestReply cut(good), silent(good);
    cut.cutAfter = good.size() / 2;
    silent.delay = 5;
    // The page to log in is well formed and answers without an error, so it can be refused only
    // for what it contains.
    for (const TestReply& reply : {TestReply(good.substr(0, good.size() / 2)), cut, TestReply("gone", 404),
                                   TestReply("<html><body>Log in</body></html>"), silent}) {
        server.On("/main.xml", reply);
        auto begin = std::chrono::steady_clock::now();
        Refresh();
        EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(2));
        EXPECT_EQ(PluginManager::GetParameter("price"), "10");
    }
    // Falling back on the copy counts as a successful refresh, so none of the five bad replies is
    // told as a failure.
    EXPECT_EQ(timesFailed, 0);
    EXPECT_EQ(timesReady, 1);
}

TEST_F(ConfigurationTest, WithoutServerAndCopyItGetsReadyAndCatchesUpLater) {
    ShipParameters();
    Begin();
    EXPECT_EQ(PluginManager::GetRemoteParameter("price"), "");
    // Without any document the built-in delay applies.
    EXPECT_EQ(PublisherConfig::Instance().delayBetweenAds, 5);
    // The fallback of 7 shows that the 0 was really written and is not just a missing entry.
    EXPECT_EQ(preferences.GetInt("HAVE_XML_FROM_SERVER", 7), 0);
    MainParameters& parameters = *PlatformPluginManager::Instance()->mainParameters;
    ASSERT_TRUE(parameters.GetVariant("SHOP"));
    EXPECT_EQ(parameters.GetVariant("SHOP")->ToText(), "Empty") << "adverts are allowed, and there is none";

    // The main document arrives, but the one it names does not. The chain counts only as a whole,
    // so even the price that was already read is not used.
    Serve("/main.xml", {{"price", "10"}, {"ADS_CAMPAIGN", "missing"}});
    Refresh();
    // One failure comes from the start without a document, the other from the broken chain.
    EXPECT_EQ(timesFailed, 2);
    EXPECT_EQ(PluginManager::GetRemoteParameter("price"), "");
    Serve("/main.xml", {{"price", "10"}});
    Refresh();
    EXPECT_EQ(PluginManager::GetRemoteParameter("price"), "10") << "nothing is left of the broken chain";
    // Only the last attempt had all it needed.
    EXPECT_EQ(timesRefreshed, 1);
    EXPECT_EQ(timesReady, 1);
}

TEST_F(ConfigurationTest, ParametersSwitchAndNameWhatTheRestUses) {
    setenv("LC_ALL", "de_DE.UTF-8", 1);
    ShipParameters();
    // The ending ___DE limits an entry to one country, and such an entry wins whether it stands
    // before or after the plain one. An entry for ___FR is ignored here. The two entries without a
    // name must not become the sequence for an empty variant.
    Serve("/main.xml", {{"AD_SEQUENCE", "SS"},
                        {"AD_VARIANT_A", "plain"},
                        {"AD_VARIANT_A___DE", "here"},
                        {"AD_VARIANT_B___DE", "here"},
                        {"AD_VARIANT_B", "plain"},
                        {"AD_VARIANT_C", "plain"},
                        {"AD_VARIANT_C___FR", "there"},
                        {"AD_VARIANT____DE", "nameless"},
                        {"AD_VARIANT_", "nameless"},
                        {"PM_CP_REFRESH_DELAY", "soon"},
                        {"PM_BACKGROUND_AD_DELAY", "5"},
                        {"ENABLE_BANNERS", "false"},
                        {"ENABLE_VIDEO", "perhaps"},
                        {"ENABLE_MORE_GAMES", "TRUE"},
                        {"DELAY_BETWEEN_ADS", "45"},
                        {"ACTUAL_VERSION_ON_APPSTORE", "1.1"}});
    Begin();
    MainParameters& parameters = *PlatformPluginManager::Instance()->mainParameters;
    // A name that is unknown, written in other case or empty falls back to AD_SEQUENCE.
    for (auto [variant, sequence] : {std::pair("A", "here"), std::pair("B", "here"), std::pair("C", "plain"),
                                     std::pair("STANDARD", "SS"), std::pair("a", "SS"), std::pair("", "SS")})
        EXPECT_EQ(parameters.GetVariant(variant)->ToText(), sequence) << variant;
    // "soon" is no number, so the delay stays at 60. The refresh delay is not in the document and
    // stays at 10.
    EXPECT_EQ(parameters.CPRefreshTime(), 60);
    EXPECT_EQ(parameters.BackgroundAdDelay(), 5);
    EXPECT_EQ(parameters.ConfigRefreshDelay(), 10);
    EXPECT_EQ(PublisherConfig::Instance().delayBetweenAds, 45);
    // A switch that is present counts as on only if it reads as true, in any case of letters, so
    // "perhaps" means off. A switch that is absent, like the one for Facebook, means on.
    EXPECT_FALSE(parameters.IsFunctionalityEnable(PMFunctionality::Banners));
    EXPECT_FALSE(parameters.IsFunctionalityEnable(PMFunctionality::Videos));
    EXPECT_TRUE(parameters.IsFunctionalityEnable(PMFunctionality::MoreGames));
    EXPECT_TRUE(parameters.IsFunctionalityEnable(PMFunctionality::Facebook));
    // The store has the same version as the game, 1.1. That is no review, and the game is up to
    // date.
    EXPECT_FALSE(PluginManager::IsInReview());
    EXPECT_TRUE(PluginManager::DoIHaveNewestVersion());

    Expect("ACTUAL_VERSION_ON_APPSTORE is no version: soon");
    PluginManager::RefreshConfig(TextMap{{"ACTUAL_VERSION_ON_APPSTORE", "soon"}});
    EXPECT_FALSE(PluginManager::IsInReview()) << "the last known one counts";
    // The value may also be a real number here instead of a text.
    parameters.UpdateConfiguration({{"DELAY_BETWEEN_ADS", Value::Of(7)}});
    EXPECT_EQ(PublisherConfig::Instance().delayBetweenAds, 7);
    // Text such as "nan" can be read as a floating point number, so it has to be refused on its
    // own. The 7 stays.
    PluginManager::RefreshConfig(TextMap{{"DELAY_BETWEEN_ADS", "nan"}});
    EXPECT_EQ(PublisherConfig::Instance().delayBetweenAds, 7) << "no rest at all";
}

TEST_F(ConfigurationTest, TestersStartWithAnotherDocument) {
    ShipParameters();
    Serve("/main.xml", {{"own", "main"}});
    Serve("/once", {{"own", "once"}});
    PlistLocalConfig::SetNewStartConfigForTest(true, server.Address("/once"));
    // For others the usual address comes back, and the stored one is left alone, as the start
    // below still finds it.
    EXPECT_EQ(PlistLocalConfig::TakeStartConfig("own"), "own") << "nobody else";
    Surroundings::isForTesters = true;
    Expect("there is no component TesterGUI"); // it lies in a later room
    Begin();
    EXPECT_EQ(PluginManager::GetRemoteParameter("own"), "once");
    // The entry is used up by one start, so the next one reads the main document again.
    EXPECT_FALSE(preferences.Has("PM_NEW_SINGLE_START_CNF_FOR_TEST"));
}

TEST_F(ConfigurationTest, AHalfLocalFileLeavesTheGameWithoutPartners) {
    // The text breaks off inside a tag on its third line, and the error has to name the file and
    // that line.
    AddContent(localFile, "<plist>\n<dict>\n<key>appId</key><stri");
    Surroundings::Permit();
    try {
        PluginManager::StartPluginManager();
        // Without this the test would pass silently if the start did not throw.
        ADD_FAILURE() << "nobody heard of it";
    } catch (const std::exception& error) {
        EXPECT_NE(std::string(error.what()).find(localFile + ":3"), std::string::npos) << error.what();
    }
    // The failed start must not leave a half-built object in the scene.
    EXPECT_FALSE(scenes.FindObject("PluginManagerStuff"));
    EXPECT_EQ(PluginManager::GetParameter("appId"), "");
    EXPECT_TRUE(PluginManager::DoIHaveNewestVersion());
    // Checked once more, because the two questions above could have created the object. They
    // answer with an empty text and with yes instead.
    EXPECT_FALSE(scenes.FindObject("PluginManagerStuff"));
}

TEST_F(ConfigurationTest, WithoutANeededParameterTheGameEnds) {
    // The file is well formed, unlike the one above, but has no appId. This does not throw: it
    // writes three errors and ends the game with status 1.
    AddContent(localFile, "<plist><dict><key>isLandscape</key><true/><key>PM_DEBUG_ON</key><true/>"
                          "<key>xmlUpdateInterval_hours</key><real>2</real></dict></plist>");
    Surroundings::Permit();
    Expect("Missing key in plist: 'appId'");
    Expect("ERROR parsing local config");
    Expect("Application quit!");
    PluginManager::StartPluginManager();
    RunFrames(1);
    EXPECT_TRUE(application.IsQuitting());
    EXPECT_EQ(application.Status(), 1);
}

TEST_F(ConfigurationTest, ADocumentOfTheGameItselfIsNeverFound) {
    ShipParameters();
    Serve("/main.xml", {{"AD_SEQUENCE", "SS"}});
    Begin();
    // The served sequence SS was in force until here. The call finds no document in the game and
    // leaves the variants without adverts, so the answer is "Empty".
    PublisherConfig::Instance().TryGetLocalXml();
    EXPECT_EQ(PlatformPluginManager::Instance()->mainParameters->GetVariant("")->ToText(), "Empty");
}

} // namespace
} // namespace PM
