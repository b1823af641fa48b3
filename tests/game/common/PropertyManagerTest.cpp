/*
 * Checks how configured definitions become typed, stored values, how one property changes the
 * reading of another, and what passes between the store and a room. StartWith replaces the
 * delivered definitions with those of the test, while StartCore keeps them. Values outlast a
 * stopped core, and the tests of rooms connect offline and run some frames so that the values can
 * travel. The last test ties a slider to a property.
 */
#include "game/common/properties/PropertyManager.h"

#include "framework/core/services/IDataService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/networking/Networking.h"
#include "framework/ui/controls/Slider.h"
#include "tests/support/CoreTest.h"

namespace Lotmark {
namespace {

using namespace engine;
namespace Networking = Nembrio::Networking;

class PropertyManagerTest : public Nembrio::CoreTest {
protected:
    // Takes the definitions as JSON objects parted by commas, without the brackets. The delivered
    // list is emptied before the start, so that the test's list stands alone.
    void StartWith(const std::string& definitions) {
        Ref<Nembrio::Config::Config> delivered = Nembrio::Config::ConfigTools::LoadConfig();
        delivered->GetPropertyTree("lotmark_PropertiesConfig/items")->PropertyTrees().Clear();
        StartCoreWith(R"({"lotmark_PropertiesConfig": {"items": [)" + definitions + "]}}");
    }
};

TEST_F(PropertyManagerTest, ADefinitionAddedLaterGetsItsDefaultAndTheNameStays) {
    StartCore();
    PropertyManager::Save("Name", "Brisk Otter");
    Core::Localization()->SetActiveLanguage("German");
    // The name has to survive the stop and a different set of definitions.
    StopCore();

    StartWith(R"({"id": "Name"}, {"id": "speedUnit", "defaultValue": "mph"},
                 {"id": "grip", "dataType": "FLOAT", "defaultValue": "1.5"},
                 {"id": "lives", "dataType": "INT", "defaultValue": "many"},
                 {"id": "horn", "dataType": "BOOL", "defaultValue": "TRUE"})");
    EXPECT_EQ(PropertyManager::Load<std::string>("Name"), "Brisk Otter");
    // The definition says "mph", but after the first session in German "kmh" is read, so the
    // default given here does not win.
    EXPECT_EQ(PropertyManager::Load<std::string>("speedUnit"), "kmh");
    EXPECT_EQ(PropertyManager::Load<float>("grip"), 1.5f);
    // "many" is not a number, and an INT whose default cannot be read starts at 0. "TRUE" below
    // shows that the case of a BOOL does not matter.
    EXPECT_EQ(PropertyManager::Load<int>("lives"), 0);
    EXPECT_TRUE(PropertyManager::Load<bool>("horn"));
}

TEST_F(PropertyManagerTest, AFreeKeyTakesItsTypeFromItsFirstUse) {
    StartCore();
    EXPECT_EQ(PropertyManager::Load("laps"), PropertyValue(""));
    // Loading a key that nobody has defined or saved must not create it. The "All:" in front
    // belongs to the stored key.
    EXPECT_FALSE(Core::Data()->ContainsPropertyKey("All:laps"));
    // A change counts from 0 when nothing is stored, and the first one fixes the type as INT.
    EXPECT_EQ(PropertyManager::ChangeIntValueBy("laps", 5), 5);
    EXPECT_EQ(PropertyManager::ChangeIntValueBy("laps", 5), 10);
    EXPECT_EQ(Core::Data()->GetProperty<int>("All:laps")->Value(), 10);
    EXPECT_EQ(PropertyManager::GetPropertyType("laps"), PropertyType::INT);

    Expect("'laps' is of type INT, not FLOAT");
    // A value of the wrong type is reported and dropped, so "laps" is still 10 at the end. Reading
    // with the wrong type gives false for a BOOL.
    PropertyManager::Save("laps", 1.5f);
    Expect("'laps' is of type INT, not BOOL");
    EXPECT_FALSE(PropertyManager::Load<bool>("laps"));
    Expect("'RateMePoints' is of type INT, not STRING");
    PropertyManager::Save("RateMePoints", "many");
    EXPECT_EQ(PropertyManager::Load("laps"), PropertyValue(10));
}

TEST_F(PropertyManagerTest, ADependencyNeverEntersTheStoredValue) {
    StartWith(R"({"id": "vip", "dataType": "BOOL", "defaultValue": "true"},
        {"id": "factor", "dataType": "FLOAT", "defaultValue": "1.5"},
        {"id": "DistanceDriven", "dataType": "FLOAT", "displayName": "Way#of#km",
         "valuePropertyDependency": {"dependancyPropertyKey": "factor", "dependencyOperation": "MULTIPLY"},
         "displayPropertyDependency": {"dependancyPropertyKey": "vip", "dependencyOperation": "SWITCH_SUFFIX",
                                       "boolOperationCondition": true, "operationArgument": "mi"}},
        {"id": "points", "dataType": "INT", "defaultValue": "5", "isMultiplayer": true,
         "valuePropertyDependency": {"dependancyPropertyKey": "vip", "dependencyOperation": "ADD",
                                     "boolOperationCondition": true, "operationArgument": "10"}})");
    // The stored 5 is read as 15 because "vip" is true and adds 10.
    EXPECT_EQ(PropertyManager::Load<int>("points"), 15);
    PropertyManager::ChangeIntValueBy("points", 1);
    // Two changes make the stored value 7, which reads as 17. Had the bonus been saved along, each
    // change would have added another 10.
    EXPECT_EQ(PropertyManager::ChangeIntValueBy("points", 1), 17);
    for (int kilometre = 0; kilometre < 2; ++kilometre)
        PropertyManager::ChangeFloatValueBy("DistanceDriven", 1, true);
    // 2 km are stored and the factor is applied on reading: 2 * 1.5 = 3.
    EXPECT_EQ(PropertyManager::Load<float>("DistanceDriven"), 3);

    Networking::offlineMode = true;
    Networking::ConnectUsingVeltran("test", "test");
    RunUntil([] { return bool(Networking::myPlayer()); });
    RunFrames(5);
    EXPECT_EQ(PropertyManager::Load<int>("points"), 17);
    // The room gets the stored 7 and not the 17, while "vip" is not marked as multiplayer and is
    // not sent.
    EXPECT_EQ(Networking::myPlayer()->GetPlayerProperty("points"), Networking::Value(7));
    EXPECT_TRUE(Networking::myPlayer()->GetPlayerProperty("vip").IsNone());

    // The '#' signs part the display name: "Way" is the name and "km" the suffix. While "vip" is
    // true the suffix becomes "mi".
    EXPECT_EQ(PropertyManager::GetPropertyDisplayName("DistanceDriven"), "Way");
    EXPECT_EQ(PropertyManager::GetPropertySuffix("DistanceDriven"), "mi");
    PropertyManager::Save("vip", false);
    EXPECT_EQ(PropertyManager::GetPropertySuffix("DistanceDriven"), "km");
    // Without the bonus the stored 7 shows through.
    EXPECT_EQ(PropertyManager::Load<int>("points"), 7);
}

TEST_F(PropertyManagerTest, LeavingKeepsOnlyWhatTheRoomMayChange) {
    StartWith(
        R"({"id": "gifts", "dataType": "INT", "isMultiplayer": true, "canChangeDuringMultiplayer": true},
                 {"id": "votes", "dataType": "INT", "isMultiplayer": true, "canChangeDuringMultiplayer": true},
                 {"id": "wins", "dataType": "INT", "isMultiplayer": true})");
    Networking::offlineMode = true;
    Networking::ConnectUsingVeltran("test", "test");
    RunUntil([] { return bool(Networking::myPlayer()); });
    for (const char* key : {"gifts", "votes", "wins"}) PropertyManager::Save(key, 1);
    EXPECT_EQ(Networking::myPlayer()->GetPlayerProperty("wins"), Networking::Value(1));

    // Written straight to the player, past PropertyManager, as if the change came from the room.
    Networking::myPlayer()->SetPlayerProperty("gifts", 9);
    Networking::myPlayer()->SetPlayerProperty("votes", "nine");
    Networking::myPlayer()->SetPlayerProperty("wins", 9);
    RunFrames(2);
    Networking::Disconnect();
    RunFrames(5);
    // Of the three changes just "gifts" is kept. "votes" may change too, but "nine" is no INT, and
    // "wins" lacks canChangeDuringMultiplayer; both stay at the saved 1.
    EXPECT_EQ(PropertyManager::Load<int>("gifts"), 9);
    EXPECT_EQ(PropertyManager::Load<int>("votes"), 1);
    EXPECT_EQ(PropertyManager::Load<int>("wins"), 1);
}

TEST_F(PropertyManagerTest, ASliderFollowsItsPropertyUntilTheBinderIsDestroyed) {
    StartCore();
    auto progress = Core::Data()->GetTemporaryProperty<float>("progress", 0.25f);
    // The binder sits on a child and reaches the slider through "..", so it can be destroyed while
    // the slider lives on.
    Handle<SceneObject> bar = FromText(R"(<template><object name="Bar"><RectTransform/><Slider/>
        <object name="Binder"><FloatSliderSmartPropertyBinder smartPropertyKey="progress" slider=".."/></object>
        </object></template>)");
    auto slider = bar->Get<Nembrio::UI::Slider>();
    EXPECT_EQ(slider->Value(), 0.25f);
    progress->SetValue(0.5f);
    EXPECT_EQ(slider->Value(), 0.5f);

    bar->FindBelow("Binder")->Destroy();
    // The frame lets the destruction take effect before the property changes again. A binder still
    // subscribed would move the slider to 1.
    RunFrames();
    progress->SetValue(1);
    EXPECT_EQ(slider->Value(), 0.5f);
}

} // namespace
} // namespace Lotmark
