/*
 * Exercises the desktop versions of services that a phone would offer: reminders, analytics, crash
 * log, remote values, scores and facts about the machine. The tests get them through Device::Get
 * and then read the files they leave in the data folder. Setting the Clock forward lets reminders
 * fall due without waiting, and a TestServer answers the requests for remote values.
 */
#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"
#include "engine/device/AdvertisingId.h"
#include "engine/device/AnalyticsSink.h"
#include "engine/device/CrashLog.h"
#include "engine/device/Device.h"
#include "engine/device/Machine.h"
#include "engine/device/Preferences.h"
#include "engine/device/Reminders.h"
#include "engine/device/RemoteValues.h"
#include "engine/device/SocialPlatform.h"

#include "tests/support/EngineTest.h"
#include "tests/support/TestServer.h"

namespace engine {

namespace {

class StandIns : public EngineTest {
protected:
    StandIns() { preferences.Open(folders.data / "preferences.json"); }
};

Reminder At(double secondsFromNow, const char* channel, const char* text) {
    Reminder reminder;
    reminder.channel = channel;
    reminder.text = text;
    // Local time, while the test moves the clock in UTC. Both come from the same Clock, so they
    // advance together.
    reminder.time = Clock::LocalNow() + TimeSpan::FromSeconds(secondsFromNow);
    return reminder;
}

} // namespace

TEST_F(StandIns, TheFileHoldsTheRemindersLeftAtQuit) {
    Reminders& reminders = Device::Get<Reminders>();
    Reminder first = At(3600, "news", "one");
    first.title = "Title";
    first.values = {{"kind", "daily"}};
    reminders.Schedule(first);
    reminders.Schedule(At(7200, "other", "two"));
    reminders.Schedule(At(1800, "news", "three"));
    reminders.Schedule(At(0.5, "news", "soon"));
    // Takes away "two". The file then holds the other three by time and not by order of
    // scheduling: "soon", "three", "one".
    reminders.CancelChannel("other");
    RunFrames(1);
    JsonValue stored = JsonValue::Read(ReadText(folders.data / "reminders.json").value());
    ASSERT_EQ(stored.Size(), 3u);
    EXPECT_EQ(stored[1]["text"].Text(), "three");
    EXPECT_EQ(stored[2]["values"]["kind"].Text(), "daily");

    LogCollector log;
    // One second is enough for "soon", due after half a second. It appears as a line in the log
    // and leaves two waiting.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromSeconds(1));
    RunFrames(1);
    std::vector<LogLine> lines = log.Take();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].text.find("soon"), std::string::npos);
    EXPECT_EQ(reminders.Waiting().size(), 2u);

    RunFrames(1);
    // Passes "three", due after 1800 seconds, but not "one", due after 3600. No frame follows, so
    // the old object doesn't show "three" before the new one reads the file.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromSeconds(2000));
    auto& next = *new DesktopReminders; // as the next start of the game
    ASSERT_EQ(next.Waiting().size(), 1u) << "what fell due meanwhile is dropped";
    EXPECT_EQ(next.Waiting()[0].title, "Title");
    // The new number must lie above the one read from the file; counting from the start again
    // could give two reminders the same number.
    EXPECT_GT(next.Schedule(At(9000, "news", "new")), next.Waiting()[0].number) << "numbers don't repeat";
}

TEST_F(StandIns, NothingIsCollectedWithoutConsent) {
    AnalyticsSink& analytics = Device::Get<AnalyticsSink>();
    CrashLog& crashes = Device::Get<CrashLog>();
    // Dropped, not held back: after consent the file is read as a single JSON value, which holds
    // only because "level_end" is its first and only line.
    analytics.LogEvent("before");
    crashes.LogLine("before");
    EXPECT_FALSE(Exists(folders.data / "analytics.jsonl"));
    EXPECT_FALSE(Exists(folders.data / "crashes.txt"));
    analytics.SetConsent(true);
    crashes.SetCollecting(true);
    // The id is 1099511627776, too large for 32 bits, and has to be written with all its digits.
    // The empty value becomes null.
    analytics.LogEvent(
        "level_end",
        {{"level", 3}, {"id", std::int64_t{1} << 40}, {"name", "a"}, {"none", {}}, {"won", true}});
    crashes.SetKey("name", "a");
    JsonValue line = JsonValue::Read(ReadText(folders.data / "analytics.jsonl").value());
    EXPECT_EQ(line["event"].Text(), "level_end");
    EXPECT_EQ(line["values"].Write(), R"({"level":3,"id":1099511627776,"name":"a","none":null,"won":true})");
    EXPECT_TRUE(ReadText(folders.data / "crashes.txt")->ends_with("Key name = a\n"));
}

TEST_F(StandIns, RemoteValuesComeByThemselves) {
    TestServer server;
    server.On("/values", TestReply(R"({"A":1,"B":"two"})"));
    folders.content = {folders.data / "content"};
    WriteText(folders.data / "content/device/settings.xml",
              "<settings remoteValues='" + server.Address("/values") + "' limitsAdTracking='true'/>");
    RemoteValues& values = Device::Get<RemoteValues>();
    std::string told;
    // The listeners are added before Initialize, so none of its events can be missed.
    Subscription ready = values.initialized.Add([&] { told += "ready "; });
    Subscription fetched = values.fetched.Add([&] { told += "fetched "; });
    Subscription failed = values.failed.Add([&] { told += "failed "; });
    values.Initialize(0);
    WaitUntil([&] { return told == "ready fetched "; });
    // A reply with status 500 counts as a failure even though it has a body, and "gone" must not
    // replace the values fetched before.
    server.On("/values", TestReply("gone", 500));
    values.Fetch();
    WaitUntil([&] { return told == "ready fetched failed "; });
    using Entries = std::vector<std::pair<std::string, std::string>>;
    EXPECT_EQ(values.Entries(), (Entries{{"A", "1"}, {"B", "two"}})) << "the last good ones stay";
    // Comes from limitsAdTracking in the settings file written above.
    EXPECT_TRUE(Device::Get<AdvertisingId>().Fetch().Value().isTrackingLimited);
}

TEST_F(StandIns, ThePlayerHasOneIdAndKeepsTheBestScore) {
    SocialPlatform& platform = Device::Get<SocialPlatform>();
    std::string id = platform.PlayerId();
    EXPECT_EQ(id.size(), 36u);
    EXPECT_FALSE(platform.ReportScore(5, "races").Value()) << "not signed in";
    platform.SignIn();
    EXPECT_TRUE(platform.ReportScore(5, "races").Value());
    // A lower score leaves the 5 in place, whereas steps add up: 2 and 3 make 5.
    platform.ReportScore(3, "races");
    platform.AddSteps("miles", 2);
    platform.AddSteps("miles", 3);
    JsonValue stored = JsonValue::Read(ReadText(folders.data / "results.json").value());
    EXPECT_EQ(stored["boards"]["races"].Integer(), 5);
    EXPECT_EQ(stored["achievements"]["miles"]["steps"].Integer(), 5);
    EXPECT_EQ(platform.PlayerId(), id);
}

TEST_F(StandIns, TheMachineIsKnownButNotItsOwner) {
    Machine& machine = Device::Get<Machine>();
    std::array<char, 256> host{};
    // One byte less than the array holds, so the name ends with a zero even if it is cut.
    gethostname(host.data(), host.size() - 1);
    EXPECT_EQ(machine.Name(), "PC");
    // The name of a computer often contains that of its owner, so neither Name nor Model may pass
    // it on.
    EXPECT_NE(machine.Model(), host.data());
    EXPECT_FALSE(machine.Processor().empty());
    EXPECT_GE(machine.ProcessorCount(), 1);
    EXPECT_GT(machine.ProcessorMHz(), 100);
    EXPECT_GT(machine.MemoryMB(), 100);
    // Graphics memory is given as a quarter of the main memory in whole megabytes: 16000 would
    // give 4000.
    EXPECT_EQ(machine.Graphics().memory, machine.MemoryMB() / 4);
    EXPECT_NE(machine.SystemVersion().find('.'), std::string::npos);
}

} // namespace engine
