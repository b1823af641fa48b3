#pragma once

#include "engine/scene/Routine.h"
#include "framework/core/services/CoreService.h"
#include "framework/core/time/ISpanSource.h"
#include "framework/core/time/ITimeRequest.h"

namespace Nembrio {

// How one question for the time is repeated, and who hears how it ended.
struct RequestConfiguration {
    std::function<void()> successCallback = {};
    std::function<void()> failureCallback = {};
    float retryInterval = 0.5f; // seconds
    int retryAttemptsLeft = 0;  // below 0: for ever
};

// Asks a server for the time at the start and on demand, and counts on from there: a clock that the player
// can't set. It asks again when the machine has slept or its own clock was set. All times are local.
class ServerDateTimeService final : public CoreService {
    DESCRIBED(ServerDateTimeService)

public:
    using Callback = std::function<void()>;

    bool WasReceived() const { return wasReceived; }
    engine::DateTime Received() const { return received; } // the earliest date until then
    double SecondsSinceTimeReceived() const { return spanSource ? spanSource->SecondsSinceReceived() : 0; }
    engine::DateTime Current() const {
        return received + engine::TimeSpan::FromSeconds(SecondsSinceTimeReceived());
    }

    // One request at a time: while one is pending, these fail.
    bool IsDateTimeRequestPending() const { return pending.has_value(); }
    void RequestDateTime(RequestConfiguration configuration);
    void RefreshDateTimeFromServer(Callback success = {}, Callback failure = {});
    // Only while there is no time.
    void ResendDateTimeSetRequest(Callback success = {}, Callback failure = {});

    engine::Event<> ReceivedSuccessfully;
    engine::Event<> FailedToReceive; // after the last attempt
    engine::Event<const std::string&> ParseError;

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    void RequestAsAtStart();
    engine::Routine WatchForJumps();
    bool HasClockJumped() const;
    void Send();
    void OnCompleted(std::optional<engine::DateTime> date);
    void RetryOrGiveUp();
    engine::Routine SendAfter(float seconds);
    void GiveUp();
    void OnApplicationPause(bool isPaused);

    engine::Ref<ServerDateTimeConfigNode> configNode;
    std::optional<RequestConfiguration> pending;
    engine::Ref<ServerTime::ITimeRequest> request;
    engine::RunningRoutine retry, watch;
    engine::Ref<ServerTime::ISpanSource> spanSource;
    engine::DateTime received, deviceTimeThen;
    bool wasReceived = false;
};

} // namespace Nembrio
