// Compares what the partners' documents in content/Partners and content/PluginManager say with each other,
// and with the game that they speak of.

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Number.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "tests/support/EngineTest.h"

namespace engine {
namespace {

using Parameters = OrderedMap<std::string, std::string>;

// The helpers turn documents into maps from key to value, or into JSON, so that the tests can
// compare them key by key. Most comparisons go through Value, which makes an absent key an
// ordinary mismatch instead of a null pointer.
class DeliveredPartners : public EngineTest {
protected:
    static std::string Read(const Path& file) {
        // A file that is not found fails the test, but the caller still gets a text, an empty one.
        std::optional<Path> found = folders.FindContent(file.string());
        if (!found) ADD_FAILURE() << "content has no " << file;
        return found ? ReadText(*found).value_or("") : "";
    }
    static JsonValue ReadJson(const Path& file) { return JsonValue::Read(Read(file)); }

    // A served document: each element is a key.
    static Parameters Served(const Path& file) {
        Parameters parameters;
        XmlNode document = XmlNode::Read(Read(file));
        for (const XmlNode& entry : document.Root()->children) parameters.Set(entry.name, entry.InnerText());
        return parameters;
    }
    // What is shipped: keys and values in turn.
    static Parameters Shipped(const Path& file) {
        Parameters parameters;
        XmlNode document = XmlNode::Read(Read(file));
        const std::vector<XmlNode>& nodes = document.Root()->Child("dict")->children;
        // Children 0 and 1 are the first pair, 2 and 3 the second. One element too many would
        // shift what follows, so the count must be even and each even place must hold a "key".
        // With five nodes the loop stops after two pairs and doesn't read beyond the end.
        EXPECT_EQ(nodes.size() % 2, 0u) << file;
        for (std::size_t i = 0; i + 1 < nodes.size(); i += 2) {
            EXPECT_EQ(nodes[i].name, "key") << file << ":" << nodes[i].line;
            // This has to come before Set, after which the key would be found in any case.
            EXPECT_FALSE(parameters.Find(nodes[i].InnerText())) << file << ":" << nodes[i].line;
            parameters.Set(nodes[i].InnerText(), nodes[i + 1].InnerText());
        }
        return parameters;
    }
    static std::string Value(const Parameters& parameters, const std::string& key) {
        const std::string* value = parameters.Find(key);
        return value ? *value : "(none)";
    }

    static inline const Path shipped = "PluginManager/AndroidParams/androidLocalParameters.xml";
    static inline const Path served = "Partners/Server/main.xml";
};

// Below its own version the store would count the game as not yet published, and show no advert.
TEST_F(DeliveredPartners, TheStoreHasThisVersion) {
    XmlNode app = XmlNode::Read(Read("app.xml"));
    EXPECT_EQ(Value(Served(served), "ACTUAL_VERSION_ON_APPSTORE"), *app.Root()->Attribute("version"))
        << "content/Partners/Server/main.xml and content/app.xml name different versions";
    EXPECT_EQ(Value(Shipped(shipped), "appId"), *app.Root()->Attribute("identifier"));
}

TEST_F(DeliveredPartners, TestersGetAllThatPlayersGet) {
    Parameters twin = Served("Partners/Server/main.xml_TEST");
    // Compares in one direction: keys that only the testers' document has are not reported.
    for (const auto& [key, value] : Served(served)) EXPECT_EQ(Value(twin, key), value) << key;
}

TEST_F(DeliveredPartners, TheGamesOwnValuesAreTheSameWithoutPartners) {
    Parameters parameters = Served(served);
    JsonValue own = ReadJson("Core/config/plugins.json")["testPlugins"]["config"]["parameters"];
    // With an empty section the loop below would compare nothing and the test would pass.
    EXPECT_GT(own.Size(), 0u);
    for (const auto& [key, value] : own.Members()) EXPECT_EQ(Value(parameters, key), value.Text()) << key;
}

// Without the value of a key its partner can't start, and the game ends.
TEST_F(DeliveredPartners, EachFindsItsKeys) {
    // Each list of providers is checked against the parameters of its own platform: "android"
    // against the shipped file, "editor" against the editor's.
    for (auto [records, file] : {std::pair("android", shipped.c_str()),
                                 std::pair("editor", "PluginManager/Editor/editorConfig.xml")}) {
        Parameters parameters = Shipped(file);
        std::vector<std::string> lines = Split(
            Read(Format("PluginManager/common/pm_{0}_providers_data.csv", records)), "\n", EmptyParts::Drop);
        EXPECT_GT(lines.size(), 1u);
        for (std::size_t i = 1; i < lines.size(); ++i) {
            std::vector<std::string> fields = Split(lines[i], ",");
            // Fields are found by their place: number 5 holds the count of keys, and their names
            // begin at number 6. With two keys the names are fields 6 and 7, and the line must
            // have 13 + 2 = 15 fields. The check of the size comes before the loop, which indexes
            // without checking.
            int keys = ParseInt(fields.at(5)).value();
            ASSERT_EQ(fields.size(), 13u + keys) << lines[i];
            for (int k = 0; k < keys; ++k) {
                const std::string* value = parameters.Find(fields[6 + k]);
                // A key that is there with an empty value counts as missing.
                EXPECT_TRUE(value && !value->empty()) << file << " has no " << fields[6 + k];
            }
        }
    }
}

TEST_F(DeliveredPartners, AchievementsAreTheMilestones) {
    JsonValue achievements = ReadJson("Partners/achievements.json")["achievements"];
    JsonValue milestones = ReadJson("Core/config/milestones.json")["MilestonesDataConfigKey"]["Milestones"];
    Parameters parameters = Shipped(shipped);
    // Ends the test when the sizes differ, because the loop uses one index for both lists.
    ASSERT_EQ(achievements.Size(), milestones.Size());
    for (std::size_t i = 0; i < milestones.Size(); ++i) {
        const JsonValue &achievement = achievements.Items()[i], &milestone = milestones.Items()[i];
        // The keys count from 1: the milestone at index 0 belongs to "Milestone1".
        SCOPED_TRACE(Format("Milestone{0}", i + 1));
        EXPECT_EQ(Value(parameters, Format("Milestone{0}", i + 1)), achievement["id"].Text());
        EXPECT_EQ(achievement["text"].Text(), milestone["message"].Text());
        // The first value that the text is filled with. A milestone with the objectiveParameter
        // "x" gives "mission.x.title", one without it gives its amount. The achievement must say
        // the same, either as its kilometres or as the first of its parameters.
        std::string first = milestone.Has("objectiveParameter")
                                ? "mission." + milestone["objectiveParameter"].Text() + ".title"
                                : milestone["objectiveAmount"].Text();
        const JsonValue& told =
            achievement.Has("kilometres") ? achievement["kilometres"] : achievement["parameters"][0];
        EXPECT_EQ(told.Text(), first);
    }
}

TEST_F(DeliveredPartners, BoardsAreTheProfilesNumbers) {
    Parameters parameters = Shipped(shipped);
    JsonValue people = ReadJson("Partners/people.json")["people"];
    for (const JsonValue& property :
         ReadJson("Core/config/player.json")["PlayerProfileConfigKey"]["profileProperties"].Items()) {
        // A property without a shipped board gives "(none)". No results are likely to have that
        // name, so the loop below reports it.
        std::string board = Value(parameters, property["propertyKey"].Text());
        // The person with the id "player" needs no results here; the others need one for each
        // board.
        for (const JsonValue& person : people.Items())
            EXPECT_TRUE(person["id"].Text() == "player" || person["results"].Has(board)) << board;
    }
}

// A picture of another size would be stretched or never chosen, and a missing one leaves its place empty.
TEST_F(DeliveredPartners, AllPicturesOfPromotedGamesAreThere) {
    JsonValue campaigns = ReadJson("Partners/Server/campaigns.json");
    std::string domain = campaigns["domain"].Text();
    std::set<std::string> promoted;
    // The document consists of nested arrays read by place. A game holds its name and its
    // creatives; item 1 of a creative holds its rows; a row holds the ratio of height to width,
    // the width, the height and the path of the picture.
    for (const JsonValue& game : campaigns["campaigns"].Items()[0]["applications"].Items()) {
        promoted.insert(game.Items()[0].Text());
        for (const JsonValue& creative : game.Items()[1].Items()) {
            for (const JsonValue& row : creative.Items()[1].Items()) {
                std::span<const JsonValue> image = row.Items();
                // Domain and path together begin with "content:", whose eight characters are cut
                // off to get a path that Read can find.
                std::string bytes = Read((domain + image[3].Text()).substr(std::strlen("content:")));
                // Keeps the four bytes read below, at 18, 19, 22 and 23, within the text.
                ASSERT_GT(bytes.size(), 24u) << image[3].Text();
                auto side = [&](std::size_t at) { // of a PNG's header
                    // A PNG stores its width in bytes 16 to 19 and its height in 20 to 23, highest
                    // byte first. The lower two of each are enough up to 65535: the bytes 4 and 0
                    // give 4 * 256 + 0 = 1024. The cast is needed because char may be signed, and
                    // a byte above 127 would then count as negative.
                    return static_cast<std::uint8_t>(bytes[at]) * 256 +
                           static_cast<std::uint8_t>(bytes[at + 1]);
                };
                EXPECT_EQ(side(18), image[1].Integer()) << image[3].Text();
                EXPECT_EQ(side(22), image[2].Integer()) << image[3].Text();
                // A picture 800 wide and 600 high must state 0.75.
                EXPECT_NEAR(image[0].Number(), image[2].Number() / image[1].Number(), 0.001);
            }
        }
    }
    std::set<std::string> withIcons;
    for (const std::string& line : Split(Read("Partners/Server/icons.csv"), "\n", EmptyParts::Drop)) {
        std::vector<std::string> fields = Split(line, ",");
        withIcons.insert(fields.at(0));
        for (int i : {1, 2})
            EXPECT_TRUE(folders.FindContent(fields.at(i).substr(std::strlen("content:")))) << line;
    }
    // The three sources must name the same games, so a surplus folder or icon fails just like a
    // missing one. As sets they compare without regard to order or repetition.
    EXPECT_EQ(promoted, withIcons);
    std::vector<std::string> all = folders.ListContent("Partners/Games");
    EXPECT_EQ(promoted, std::set(all.begin(), all.end()));
}

} // namespace
} // namespace engine
