/*
 * Checks the delivered JSON files in three passes. The first parses each file of the two folders
 * on its own, where a repeated key can still be seen. The other two work on the configuration that
 * ConfigTools::LoadConfig returns: one lets the ConfigNode classes read their trees, the other
 * looks up the type tags in the class registry.
 */
#include "framework/core/serialization/JsonDeserializer.h"
#include "framework/core/serialization/JsonParser.h"
#include "tests/support/CoreTest.h"

namespace Nembrio {
namespace {

using namespace Serialization;
using engine::Class;
using DeliveredConfigTest = CoreTest;

// The build would keep one of the two values without a word.
TEST_F(DeliveredConfigTest, NoFileHasAKeyTwice) {
    for (engine::Path folder : {"content/Core/config", "content/Core/texts"}) {
        for (const std::string& name : engine::List(folder)) {
            if (!name.ends_with(".json")) continue;
            std::string text = *engine::ReadText(folder / name);
            EXPECT_NO_THROW(JsonParser::Parse(text, JsonParser::DuplicateKeys::InvalidFormat)) << name;
        }
    }
}

// A value that doesn't convert fails the test by its line in the log.
TEST_F(DeliveredConfigTest, EveryKeyHasItsFieldAndEveryValueConverts) {
    // A multimap, since several classes may have the same Key, and each of them then has to read
    // the same tree. Key() needs an object, so one of each class is created just to ask for it.
    std::multimap<std::string, const Class*> nodeClasses;
    for (const Class* type : engine::Registry::CreatableFrom(engine::ClassOf<Config::ConfigNode>())) {
        if (type->Module() != "Tests")
            nodeClasses.emplace(engine::As<Config::ConfigNode>(type->Create())->Key(), type);
    }
    engine::Ref<Config::Config> config = Config::ConfigTools::LoadConfig();
    EXPECT_TRUE(Config::ConfigTools::IsConfigFileUnchanged());
    for (auto& [key, value] : config->Properties()) ADD_FAILURE() << key << " is no object";

    for (auto& [key, tree] : config->PropertyTrees()) {
        SCOPED_TRACE("below the key " + key);
        JsonDeserializer reader;
        // The callback only notes the failure and lets the reading go on, so one run can name
        // several unknown fields.
        reader.onUnknownKey = [](const Class& owner, const std::string& unknown) {
            ADD_FAILURE() << owner.Name() << " has no field " << unknown;
        };
        auto read = [&](const Class& type) {
            auto node = engine::As<Config::ConfigNode>(reader.Deserialize(type, *tree));
            // A null node passes: a tagged tree may well describe an object that is no ConfigNode.
            EXPECT_TRUE(!node || node->IsValid());
        };
        // A tree with a tag names its class itself. It is read as Described and needs no
        // ConfigNode with this key.
        if (tree->ContainsPropertyKey(Json::EncodedTypeKey)) {
            EXPECT_NO_THROW(read(engine::ClassOf<engine::Described>()));
            continue;
        }
        auto [first, last] = nodeClasses.equal_range(key);
        EXPECT_NE(first, last) << "no ConfigNode has this Key";
        for (; first != last; ++first) EXPECT_NO_THROW(read(*first->second));
    }
}

void ExpectKnownClasses(PropertyTree& tree) {
    if (auto tag = tree.GetProperty(Json::EncodedTypeKey)) {
        EXPECT_TRUE(engine::Registry::Find(tag->Value())) << tag->Value();
    }
    for (auto& [key, inner] : tree.PropertyTrees()) ExpectKnownClasses(*inner);
}

// In the game an unknown one silently gives the declared class.
TEST_F(DeliveredConfigTest, EveryTagNamesAClass) {
    ExpectKnownClasses(*Config::ConfigTools::LoadConfig());
}

} // namespace
} // namespace Nembrio
