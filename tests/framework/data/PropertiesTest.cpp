/*
 * Checks how properties are created, typed, converted, assigned to containers and loaded again. A
 * request returns the property that exists under the key, or else creates one with the given
 * default, so tests set values, restart or crash, and ask for the same keys again. Mistaken
 * requests are announced with Expect before the call that reports them. The two converters
 * declared here are named in the settings and change a loaded property one after the other.
 */
#include "engine/scene/Calls.h"
#include "framework/data/properties/ISmartPropertyConverter.h"
#include "tests/framework/data/DataTest.h"

namespace Nembrio::Data {

using engine::ClassOf;
using engine::Make;
using engine::Ref;
using PropertiesTest = DataTest;

class Doubler : public engine::Described, public ISmartPropertyConverter {
    DESCRIBED(Doubler)

public:
    Ref<ISmartProperty> ConvertSmartProperty(const Ref<ISmartProperty>& property) override {
        // Gives a new property and leaves the old one as it is. The stored value must be an int: 5
        // becomes 10.
        return Make<SmartProperty<int>>(2 * property->UntypedValue().Get<int>());
    }
};
DESCRIBE(Doubler) {
    c.Base<engine::Described, ISmartPropertyConverter>();
}

class Speller : public engine::Described, public ISmartPropertyConverter {
    DESCRIBED(Speller)

public:
    Ref<ISmartProperty> ConvertSmartProperty(const Ref<ISmartProperty>& property) override {
        // Changes the type as well as the value, so the key has to be requested as a string from
        // then on.
        return Make<SmartProperty<std::string>>(property->ToString());
    }
};
DESCRIBE(Speller) {
    c.Base<engine::Described, ISmartPropertyConverter>();
}

TEST_F(PropertiesTest, ComeBackAfterARestartWithTheDeliveredSettings) {
    using List = Ref<std::vector<int>>;
    StartCore();
    Data().GetProperty<int>("coins", 100)->SetValue(5);
    Data().GetProperty<bool>("adsOff", Data().DefaultCloudContainerKey())->SetValue(true);
    Data().GetProperty<std::string>("name", "nobody");
    // Changes the list in place, without SetValue, so saving can't depend on being told of the
    // change.
    Data().GetProperty<List>("cars", Make<std::vector<int>>())->Value()->push_back(7);
    Data().GetTemporaryProperty<int>("speed")->SetValue(80);
    RestartCore();
    EXPECT_EQ(Data().GetProperty<int>("coins", 100)->Value(), 5);
    EXPECT_TRUE(Data().GetProperties("Cloud").At("adsOff")->UntypedValue().Get<bool>());
    // Asked for without a default, which shows that the earlier default was stored although the
    // value was never set.
    EXPECT_EQ(Data().GetProperty<std::string>("name")->Value(), "nobody");
    EXPECT_EQ(*Data().GetProperty<List>("cars")->Value(), std::vector{7});
    EXPECT_FALSE(Data().ContainsPropertyKey("speed"));
}

TEST_F(PropertiesTest, WorkWithoutSettings) {
    StartCore("{}");
    Texts& created = Listen(Data().PropertyCreated);
    Ref<SmartProperty<int>> laps = Data().GetTemporaryProperty<int>("laps", 3);
    Expect("Property 'laps' is a temporary property");
    EXPECT_FALSE(SaveProperty("laps"));
    // An ordinary request turns the same temporary object into a stored one. It isn't created
    // anew, so the event below has been raised once.
    EXPECT_EQ(Data().GetProperty<int>("laps"), laps) << "and is saved from now on";
    EXPECT_TRUE(SaveProperty("laps"));
    EXPECT_EQ(created, Texts{"laps"});
    EXPECT_EQ(Data().CurrentProfileKey(), "DefaultProfile");
    Crash();
    EXPECT_EQ(Number("laps")->Value(), 3);
}

TEST_F(PropertiesTest, WrongRequestsAreReportedAndChangeNothing) {
    Configure(Container("Local", Definition(OneText)) + "," +
              Container("Other", Definition(OneText), R"("propertiesDefinitions": [{"key": "placed"}])"));
    StartCore();
    Number("coins")->SetValue(1);
    Expect("'coins' was already created with different type");
    // A request with another type gives null. The value is not converted.
    EXPECT_FALSE(Data().GetProperty<float>("coins"));
    Expect("'coins' from two different data containers: 'Local' and 'Other'");
    // The request finds the existing property, which keeps its value and its place in "Local".
    EXPECT_EQ(Number("coins", "Other")->Value(), 1);
    Expect("Container 'Other' will be used for this property");
    Number("placed");
    Expect("'Nowhere' is not valid data container");
    Number("stray", "Nowhere");
    // Only "coins" counts here: "placed" went to the container of its definition, and "stray" was
    // not put here in place of the unknown one.
    EXPECT_EQ(Data().GetProperties("Local").Size(), 1u);
    EXPECT_TRUE(Data().GetProperties("Other").Contains("placed"));

    Data().GetProperty("grip", ClassOf<float>(), engine::Value::Of(1.5f), "Local");
    EXPECT_EQ(Data().GetProperty<float>("grip")->Value(), 1.5f);
    // The default is an int and doesn't fit the float type. The exception has to come before
    // anything is registered under the key.
    EXPECT_THROW(Data().GetProperty("bad", ClassOf<float>(), engine::Value::Of(1), "Local"),
                 std::invalid_argument);
    EXPECT_FALSE(Data().ContainsPropertyKey("bad"));

    // Nor do they take a value out of the container that has stored it.
    EXPECT_TRUE(Save("Other") && Save());
    Crash();
    Expect("Property 'coins' stays in 'Local'");
    Number("coins", "Nowhere");
    Expect("Container 'Other' will be used for this property");
    Number("placed");
    EXPECT_TRUE(Data().GetProperties("Other").Contains("placed"));
    EXPECT_TRUE(Save());
    Crash();
    EXPECT_EQ(Number("coins")->Value(), 1);
}

TEST_F(PropertiesTest, ALateLoadFillsTheObjectsThatTheGameHolds) {
    Configure(Container("Local", Definition(OneText), R"("initializeAutomatically": false)"));
    StartCore();
    Expect("before it is initialized");
    EXPECT_FALSE(Await([](KeyCallback done) { Data().CanSave("Local", done); }));
    EXPECT_TRUE(Await([](Callback done) { Data().InitializeDataContainer("Local", done); }));
    Number("retyped")->SetValue(1);
    Number("coins")->SetValue(5);
    // Not awaited: the deinitialization that follows has to finish this save, or the crash would
    // lose both values.
    Data().Save("Local");
    EXPECT_TRUE(Await([](Callback done) { Data().DeinitializeDataContainer("Local", done); }));
    Crash();

    // The container isn't loaded yet, so both properties start with defaults, and the load has to
    // deal with objects already in use.
    Ref<SmartProperty<float>> retyped = Data().GetProperty<float>("retyped", 2.5f);
    Ref<SmartProperty<int>> coins = Number("coins");
    int told = 0;
    engine::Subscription listening = coins->ValueChanged.Add([&](int value) { told = value; });
    Expect("'retyped' was already created with different type");
    Data().InitializeDataContainer("Local");
    // Checked without running a frame, so the load has to finish inside the call. It fills the
    // existing object and raises its event.
    EXPECT_EQ(told, 5);
    EXPECT_EQ(Number("coins"), coins);
    // The stored int doesn't fit the float property, which keeps its default.
    EXPECT_EQ(retyped->Value(), 2.5f);
}

TEST_F(PropertiesTest, EachConverterRunsOnce) {
    auto startWith = [&](const std::string& converters) {
        Configure(
            Container("Local", Definition(OneText),
                      R"("propertiesDefinitions": [{"key": "coins", "converters": [)" + converters + "]}]"));
        Core::IsInitialized() ? Crash() : StartCore();
    };
    std::string doubler = R"("Nembrio.Data.Doubler")";
    UseConfig("{}");
    StartCore();
    startWith(doubler);
    Number("coins")->SetValue(5); // made in the format behind the first converter
    Save();

    Expect("Unable to create converter 'Missing'");
    startWith(doubler + "," + doubler + R"(,"Missing")");
    // The first Doubler counts as done. The second could make 10 of the 5, but since the third
    // converter is missing, the value stays as it was.
    EXPECT_EQ(Number("coins")->Value(), 5);
    Save();

    // The first start runs the two converters still due: 5 becomes 10, then "10". The second finds
    // all three done and must leave the text alone.
    for (int start = 0; start < 2; ++start) {
        startWith(doubler + "," + doubler + R"(,"Nembrio.Data.Speller")");
        EXPECT_EQ(Data().GetProperty<std::string>("coins")->Value(), "10");
        Save();
    }
}

TEST_F(PropertiesTest, TemplatesSetThem) {
    StartCore();
    // Calls the command by its registered names, with the parameters taken from the template's
    // object.
    engine::Call call;
    call.type = engine::Registry::Find("Nembrio.Data.DataCommands");
    call.method = "SetBoolProperty";
    call.object = FromText(R"(<template><object name="Seen">
        <SetBoolPropertyParam propertyKey="hintSeen" propertyValue="true"/></object></template>)");
    call.Run();
    EXPECT_TRUE(Data().GetProperty<bool>("hintSeen")->Value());
}

} // namespace Nembrio::Data
