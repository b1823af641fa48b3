/*
 * Tests how push messages from the system are read, and how days for the game's own notifications
 * are. A test sends text by method name to the scene object PushNotificationsIOS; the provider
 * turns it into events, and the fixture gathers these in one string to compare.
 */
#include "engine/reflect/Registry.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/services/IOSPushProvider.h"
#include "pluginmanager/spare/NotificationWithQuotes.h"
#include "tests/support/CoreTest.h"

namespace PM {
namespace {

using namespace engine;

// The system speaks by names alone.
class PushesTest : public Nembrio::CoreTest {
protected:
    // The provider is made by its registered name. Send() needs the scene object
    // PushNotificationsIOS, which has to exist once Initialize() is done.
    PushesTest() {
        provider = As<IOSPushProvider>(Create()->Add(*Registry::Find("PM.IOSPushProvider")));
        provider->Initialize(nullptr, {});
        provider->ReceivePushEvent.Add(
            provider.Get(), [this](const std::string&, const std::string& when) { told += when + "; "; });
        provider->ReceivePushWithParamsEvent.Add(
            provider.Get(), [this](const std::string& alert, const std::string& data,
                                   const std::string& type) { told += alert + "|" + data + "|" + type; });
    }
    void Send(std::string_view method, const std::string& text) {
        scenes.FindObject("PushNotificationsIOS")->Send(method, Value::Of(text));
    }

    Handle<IOSPushProvider> provider;
    std::string told;
};

TEST_F(PushesTest, EachTellsWhatItSaysAndWhenItCame) {
    struct Case {
        const char *method, *payload, *told;
    };
    // The first event comes for each message, even a broken one, and its moment depends on the
    // method called. The second follows when there is a text to show: u loses its outer braces,
    // and the type is a prefix plus the moment, as in PW_START.
    for (const Case& each :
         {Case{"onStartPushNotificationsReceived",
               R"({"aps":{"alert":"Your truck is back"},"u":{"level":"3"}})",
               R"(START; Your truck is back|"level":"3"|PW_START)"},
          {"onPushNotificationsReceived", R"({"alert":"Hello","t":"studiopush"})",
           "NORMAL; Hello||STUDIOPUSH_NORMAL"},
          {"onPausePushNotificationsReceived", R"({"alert":"","u":{"a":"b"}})", "BACKGROUND; "},
          {"onPushNotificationsReceived", R"({"alert":"cut off)", "NORMAL; "}}) {
        Send(each.method, each.payload);
        EXPECT_EQ(std::exchange(told, ""), each.told) << each.payload;
    }
}

TEST_F(PushesTest, TheTokenIsNotInTheLog) {
    LogCollector log;
    Send("onRegisteredForPushNotifications", "a-long-token");
    // The token is still handed out in full; just the log must be without it.
    EXPECT_EQ(PushNotificationsIOS::PushToken(), "a-long-token");
    for (const LogLine& line : log.Take()) EXPECT_EQ(line.text.find("a-long-token"), std::string::npos);
}

TEST_F(PushesTest, DataOfTheGameComesBack) {
    // A nested value comes back as its JSON text. An array gives no map at all, broken JSON a
    // logged error and an empty map.
    std::optional<ValueMap> data = PushNotificationsIOS::ParseUserInfo(R"({"car":"van","more":{"a":[1]}})");
    ASSERT_TRUE(data);
    EXPECT_EQ(data->At("car").Get<std::string>(), "van");
    EXPECT_EQ(data->At("more").Get<std::string>(), R"({"a":[1]})");
    EXPECT_FALSE(PushNotificationsIOS::ParseUserInfo("[1]"));
    Expect("Can't decode json");
    EXPECT_EQ(PushNotificationsIOS::ParseUserInfo("{")->Size(), 0u);
}

TEST_F(PushesTest, DaysAreRead) {
    using Days = std::vector<int>;
    // Monday is 1 and Sunday 0. Empty and unknown names are skipped, while repeats and their order
    // are kept. A range may run on to sun, and capitals are not recognised.
    EXPECT_EQ(NotificationWithQuotes::SetDays("mon;;sun;xyz;mon"), (Days{1, 0, 1}));
    EXPECT_EQ(NotificationWithQuotes::SetDays("mon-sun"), (Days{1, 2, 3, 4, 5, 6, 0}));
    EXPECT_EQ(NotificationWithQuotes::SetDays("Mon"), Days());
    NotificationWithQuotes::SetLocalNotifWithDifferentText("mon", 8, 30);
    EXPECT_TRUE(scenes.FindObject("NotificationWithQuotes"));
}

} // namespace
} // namespace PM
