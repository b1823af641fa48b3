#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "pluginmanager/common/CountryCodes.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/config/PMProvider.h"
#include "pluginmanager/config/PlistLocalConfig.h"
#include "tests/support/CoreTest.h"

namespace PM {
namespace {

using namespace engine;

using DocumentsTest = Nembrio::CoreTest;

std::string Shown(const std::optional<TextMap>& parameters) {
    if (!parameters) return "none";
    std::string text;
    for (const auto& [key, value] : *parameters) text += key + "=" + value + ";";
    return text;
}

TEST_F(DocumentsTest, LocalParametersAreKeysAndValuesInTurn) {
    for (auto [text, parameters] :
         {std::pair("<plist><dict><key>a</key><string> x </string><key>b</key><true/><key>c</key><array>"
                    "<string>y</string></array><key>last</key></dict></plist>",
                    "a= x ;b=true;c=;"),
          std::pair("<plist><dict><key>a</key><real>1</real></dict></plist><plist><dict/></plist>", ""),
          std::pair("<other/>", "none")})
        EXPECT_EQ(Shown(PlistLocalConfig::LoadPlist(text)), parameters) << text;
    EXPECT_THROW((void)PlistLocalConfig::LoadPlist(
                     "<plist><dict><key>a</key><true/><key>a</key><true/></dict></plist>"),
                 XmlError);
}

TEST_F(DocumentsTest, AMissingLocalParameterIsNamed) {
    TextMap parameters{{"PM_DEBUG_ON", " TRUE "}, {"isLandscape", "true"}, {"xmlUrl", "content:x"}};
    PlistLocalConfig& config = PlistLocalConfig::Instance();
    Expect("Missing key or invalid value: 'xmlUpdateInterval_hours'");
    EXPECT_FALSE(config.ParsePlist(parameters));
    Surroundings::isInEditor = true;
    EXPECT_TRUE(config.ParsePlist(parameters)) << "designers need fewer";
    Surroundings::isInEditor = false;
    parameters.Set("xmlUpdateInterval_hours", "2.5");
    Expect("Missing key in plist: 'appId'");
    EXPECT_FALSE(config.ParsePlist(parameters));
    parameters.Set("appId", "");
    EXPECT_TRUE(config.ParsePlist(parameters));
    parameters.Set("isLandscape", "1");
    Expect("'isLandscape'");
    EXPECT_FALSE(config.ParsePlist(parameters));
}

TEST_F(DocumentsTest, TheLogLevelHasTwoSettings) {
    for (auto [name, word, level] :
         {std::tuple("all", "HIGH", ShowLogs::All), std::tuple("2", "", ShowLogs::Important),
          std::tuple("7", "LOW", ShowLogs::All), std::tuple("much", "low", ShowLogs::Standard),
          std::tuple("", "", ShowLogs::Warnings)}) {
        PMLogger::SetLogsToShow(ShowLogs::Warnings);
        PMLogger::SetLogsToShow(name, word);
        EXPECT_EQ(PMLogger::LogsToShow(), level) << name << " " << word;
    }
}

TEST_F(DocumentsTest, ALineThatIsNoPartnerIsLeftOutAlone) {
    std::string good = "SS,Net,Adapter,on_idle,ad,2,K1,K2,1,S2,1,0,1,0,0,1";
    std::string list = " PROVIDERS 1 \n" + good + "\n" + "AA,Net,Adapter,soon,ad,0,0,0,0,0,0,0,0\n" +
                       "BB,Net,Adapter,on_idle,ad,9,K1,0\n" + "CC,Net,Adapter,3,1,x,0";
    Expect("Line 3");
    Expect("Line 4");
    std::vector<PMProvider> read = PMSerializer::DeserializePMProviderList(list);
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[0].keys, (Texts{"K1", "K2"}));
    EXPECT_EQ(read[0].alternativeTag, Texts{"S2"});
    EXPECT_TRUE(read[0].useInMediation && read[0].analyticsConsent && read[0].ageConsent);
    EXPECT_FALSE(read[0].idfaConsent || read[0].privacyConsent || read[0].profilingConsent);
    EXPECT_EQ(read[1].priority, PMProviderPriority::Never);
    EXPECT_EQ(read[1].type, PMProviderType::Utility);
    EXPECT_EQ(PMSerializer::SerializePMProviderList({read[0]}), "PROVIDERS 1\n" + good + "\n");

    Expect("PROVIDERS 1");
    EXPECT_TRUE(PMSerializer::DeserializePMProviderList("PROVIDERS 2\n" + good).empty());
}

TEST_F(DocumentsTest, TheDeliveredPartnersAreAllRead) {
    for (bool isInEditor : {false, true}) {
        Surroundings::isInEditor = isInEditor;
        std::string text = *ReadText(*folders.FindContent(PMSerializer::ProvidersDataFile()));
        std::vector<PMProvider> records = PMSerializer::DeserializePMProviderList(text);
        EXPECT_EQ(records.size() + 1, Split(text, "\n", EmptyParts::Drop).size());
        EXPECT_EQ(PMSerializer::SerializePMProviderList(records), text);
    }
    Surroundings::isInEditor = false;
}

TEST_F(DocumentsTest, CountriesHaveTwoLetters) {
    for (auto [three, two] :
         {std::pair("POL", "PL"), std::pair("pol", "PL"), std::pair("ZWE", "ZW"), std::pair("SCG", "CS"),
          std::pair("TJK", "US"), std::pair("", "US"), std::pair("USA", "US")})
        EXPECT_EQ(ConvertISO3ToISO2(three), two) << three;
}

} // namespace
} // namespace PM
