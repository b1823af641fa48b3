#include "framework/core/time/ServerDateTimeService.h"

#include "tests/support/CoreTest.h"
#include "tests/support/TestServer.h"

namespace Nembrio {

namespace {

class ServerDateTimeTest : public CoreTest {
protected:
    void StartAsking(const std::string& more = "") {
        StartCore(R"({"core_time": {"requestURL": ")" + server.Address("/time") + "\"" + more + "}}");
    }
    engine::Ref<ServerDateTimeService> Time() { return Core::GetService<ServerDateTimeService>(); }

    // Lets answers arrive while the engine's clock stands.
    void Settle(std::size_t requests) {
        while (server.Requests().size() < requests) std::this_thread::yield();
        for (int i = 0; i < 50; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            RunFrames(1, 0);
        }
    }

    TestServer server;
};

TEST_F(ServerDateTimeTest, TheStartAsksUntilItHasTheTime) {
    setenv("TZ", "Europe/Berlin", 1);
    tzset();
    server.On("/time", {"", 500});
    StartAsking();
    Settle(1);
    RunSeconds(4.9);
    Settle(1);
    EXPECT_EQ(server.Requests().size(), 1u);
    RunSeconds(0.12);
    Settle(2);
    EXPECT_EQ(server.Requests().size(), 2u);

    server.On("/time", {"2024-05-01T12:00:00Z"});
    RunSeconds(5.02);
    RunUntil([&] { return Time()->WasReceived(); });
    EXPECT_EQ(server.Requests().size(), 3u);
    EXPECT_EQ(Time()->Received(), engine::DateTime(2024, 5, 1, 14));
    RunFrames(1, 90);
    EXPECT_NEAR((Time()->Current() - Time()->Received()).TotalSeconds(), 90, 0.1);
}

TEST_F(ServerDateTimeTest, AManualRequestIsTriedTwice) {
    server.On("/time", {"2024-05-01T12:00:00"});
    StartAsking(
        R"(, "requestProcessor": "Nembrio.HttpClientTimeRequest", "spanSource": "Nembrio.ServerTime.TickCount")");
    RunUntil([&] { return Time()->WasReceived(); });

    server.On("/time", {"tea time"});
    int unreadable = 0, failures = 0;
    auto counting = Time()->ParseError.Add([&](const std::string&) { ++unreadable; });
    Time()->RefreshDateTimeFromServer({}, [&] { ++failures; });
    Expect("Another request is already pending");
    Time()->RefreshDateTimeFromServer({}, [&] { ++failures; });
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
