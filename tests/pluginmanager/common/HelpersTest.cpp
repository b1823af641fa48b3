/*
 * Checks the hashes, ids and dates that the plug-in manager stores on the device, and how it
 * alters links for the log. Local parameters decide which way a text is hashed, so the hash tests
 * first extend the delivered parameter file and only then start the manager. Ids and dates are
 * checked together with the preferences they lie in.
 */
#include "engine/base/Text.h"
#include "pluginmanager/common/FastHash.h"
#include "pluginmanager/common/PMNativeUtils.h"
#include "pluginmanager/common/PMUtils.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

// With some local parameters more than those delivered.
class HelpersTest : public AdvertsTest {
protected:
    // The entries must be in the file before Begin(), as the start reads it. They are put in front
    // of the closing tag as they are, so keys and values must already be valid XML. The delivered
    // file has to exist.
    void BeginWith(const TextMap& parameters) {
        const std::string file = "PluginManager/AndroidParams/androidLocalParameters.xml";
        std::string added;
        for (const auto& [key, value] : parameters)
            added += "<key>" + key + "</key><string>" + value + "</string>";
        AddContent(file, Replace(*ReadText(*folders.FindContent(file)), "</dict>", added + "</dict>"));
        Begin();
    }
};

struct HashCase {
    TextMap parameters;
    std::string text, hash;

    // A failing case is reported by its expected hash.
    friend void PrintTo(const HashCase& each, std::ostream* out) { *out << each.hash; }
};
class HashTest : public HelpersTest, public testing::WithParamInterface<HashCase> {};

// Flags of players lie under these names.
TEST_P(HashTest, LocalParametersChooseTheHash) {
    const std::string plain = FastHash::Md5Sum(GetParam().text);
    // Before the start no parameters are known, and the text gets its plain MD5 sum.
    EXPECT_EQ(FastHash::GenerateFastUniqueHash(GetParam().text), plain) << "it is not ready";
    BeginWith(GetParam().parameters);
    EXPECT_EQ(FastHash::GenerateFastUniqueHash(GetParam().text), GetParam().hash);
}

// Each of these turns USE_ID_FOR_VENDOR off, so that the other switch alone makes the difference.
const TextMap plainWay{{"USE_ID_FOR_VENDOR", "FALSE"}};
const TextMap saltedWay{{"USE_ID_FOR_VENDOR", "FALSE"}, {"USE_UDID_TO_HASH", "TRUE"}};
const TextMap oldestWay{{"USE_ID_FOR_VENDOR", "FALSE"}, {"UPDATE_VERSION_BELOW_1_4", "TRUE"}};

// The expected hashes are fixed on purpose: if one changed, a value stored under it would no
// longer be found. The cases without parameters use the delivered file, and for "FirstInstall" it
// leads to the same hash as saltedWay. The oldest way gives 44 characters for a text of 12
// characters as well as for one of 20, and it accepts an empty text.
INSTANTIATE_TEST_SUITE_P(
    Ways, HashTest,
    testing::Values(HashCase{plainWay, "FirstInstall", "5f48554cf881c023d1deb4d95419ba1c"},
                    HashCase{saltedWay, "FirstInstall", "60875920ca27ac78129402fcfc7df8b4"},
                    HashCase{oldestWay, "FirstInstall", "EgAmACUAPQAgAAYAOQA9ACAALgA7ACIAAAAAAAAAAAA="},
                    HashCase{oldestWay, "twenty characters!!!",
                             "BwBWAEQATwAgADYAdwAtADwALgAlAC8ANwA7ADIAPAA="},
                    HashCase{oldestWay, "", "VABPAFcATgAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAA="},
                    HashCase{{}, "FirstInstall", "60875920ca27ac78129402fcfc7df8b4"},
                    HashCase{{}, "EB_Id", "ec08fc785acb11b7df2e21ad8b991cbd"}));

TEST_F(HelpersTest, EachInstallationHasItsOwnId) {
    application.identifier = "town.drive";
    std::string id = PMNativeUtils::GetHalvernId();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(PMNativeUtils::GetHalvernId(), id);
    // The id lives in the preferences, so deleting them makes the next call create another one.
    preferences.DeleteAll();
    EXPECT_NE(PMNativeUtils::GetHalvernId(), id);
}

TEST_F(HelpersTest, DatesOutlastTheProgram) {
    const DateTime date(2025, 12, 31, 23, 59, 58), otherwise(2020, 1, 1);
    PMUtils::KestroveSetDate("seen", date);
    // The stored form is month, day, year and a 24-hour time. Changing it would make dates that
    // are already stored unreadable.
    EXPECT_EQ(preferences.GetText("seen"), "12/31/2025 23:59:58");
    EXPECT_EQ(PMUtils::KestroveGetDate("seen", otherwise), date);
    // An empty or unreadable entry gives the date passed in and does not throw.
    for (const char* unreadable : {"", "yesterday"}) {
        preferences.SetText("seen", unreadable);
        EXPECT_EQ(PMUtils::KestroveGetDate("seen", otherwise), otherwise);
    }
}

TEST_F(HelpersTest, NoAddressInALogIsALink) {
    // Each prefix is altered by itself: https becomes htpts, www becomes wuwu and ftp becomes fpt.
    EXPECT_EQ(PMUtils::ChangeLinkPrefixes("https://www.a.b http://c ftp://d"),
              "htpts://wuwu.a.b htpt://c fpt://d");
}

} // namespace
} // namespace PM
