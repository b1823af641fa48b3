/*
 * Lets the time service ask a test server for the date and checks when it asks, what it makes of
 * the answers and when it gives up. Each test starts the core with its own configuration and then
 * moves the engine's clock by hand, so waiting times can be checked without really waiting.
 * Unreadable answers are counted through the service's ParseError event.
 */
#include "framework/core/time/ServerDateTimeService.h"

#include "tests/support/CoreTest.h"
#include "tests/support/TestServer.h"

namespace Nembrio {

namespace {

class ServerDateTimeTest : public CoreTest {
protected:
    // The extra text lands inside the core_time object right after the address, so it has to begin
    // with a comma.
    void StartAsking(const std::string& more = "") {
        StartCore(R"({"core_time": {"requestURL": ")" + server.Address("/time") + "\"" + more + "}}");
    }
    engine::Ref<ServerDateTimeService> Time() { return Core::GetService<ServerDateTimeService>(); }

    // Lets so many unreadable answers arrive while the engine's clock stands.
    void AwaitAnswers(int count) {
        while (unreadable < count) RunFrames(1, 0);
    }

    TestServer server;
    // Counts over the whole test: AwaitAnswers(2) waits for the second answer, not for two more.
    int unreadable = 0;
};

TEST_F(ServerDateTimeTest, TheStartAsksUntilItHasTheTime) {
    // Berlin is two hours ahead of UTC in May, which is why 12:00Z is expected as 14:00 below.
    setenv("TZ", "Europe/Berlin", 1);
    tzset();
    server.On("/time", {"tea time"});
    StartAsking();
    auto counting = Time()->ParseError.Add([&](const std::string&) { ++unreadable; });
    AwaitAnswers(1);
    // After an unreadable answer the next request is due in about 5 seconds: none has come at 4.9,
    // one comes by 5.02.
    RunSeconds(4.9);
    std::this_thread::sleep_for(std::chrono::milliseconds(100)); // in which an early request would show
    EXPECT_EQ(server.Requests().size(), 1u);
    RunSeconds(0.12);
    AwaitAnswers(2);
    EXPECT_EQ(server.Requests().size(), 2u);

    server.On("/time", {"2024-05-01T12:00:00Z"});
    RunSeconds(5.02);
    RunUntil([&] { return Time()->WasReceived(); });
    EXPECT_EQ(server.Requests().size(), 3u);
    EXPECT_EQ(Time()->Received(), engine::DateTime(2024, 5, 1, 14));
    // One frame of 90 seconds: the current time has to move on with the engine's clock.
    RunFrames(1, 90);
    EXPECT_NEAR((Time()->Current() - Time()->Received()).TotalSeconds(), 90, 0.1);
}

TEST_F(ServerDateTimeTest, AManualRequestIsTriedTwice) {
    // Without a zone mark the hour is kept, so 12 stays 12.
    server.On("/time", {"2024-05-01T12:00:00"});
    StartAsking(
        R"(, "requestProcessor": "Nembrio.HttpClientTimeRequest", "spanSource": "Nembrio.ServerTime.TickCount")");
    RunUntil([&] { return Time()->WasReceived(); });

    server.On("/time", {"tea time"});
    int failures = 0;
    auto counting = Time()->ParseError.Add([&](const std::string&) { ++unreadable; });
    Time()->RefreshDateTimeFromServer({}, [&] { ++failures; });
    Expect("Another request is already pending");
    Time()->RefreshDateTimeFromServer({}, [&] { ++failures; });
    // The second call is refused at once, before a frame has run. The first reports its failure
    // only after two unreadable answers, and the time received earlier remains.
    EXPECT_EQ(failures, 1);
    RunUntil([&] { return failures == 2; });
    EXPECT_EQ(unreadable, 2);
    EXPECT_EQ(Time()->Received(), engine::DateTime(2024, 5, 1, 12));
}

TEST_F(ServerDateTimeTest, WithoutAnAddressNothingStaysPending) {
    StartCore("{}");
    EXPECT_FALSE(Time()->IsDateTimeRequestPending());
    EXPECT_FALSE(Time()->WasReceived());
}

} // namespace

} // namespace Nembrio
