/*
 * Keeps at most one question for the time going, whose settings and callbacks stay in `pending`
 * from RequestDateTime until OnCompleted or GiveUp takes them out. Send makes a request object of
 * the configured class; its answer leads either to OnCompleted storing the time or through
 * RetryOrGiveUp and SendAfter back to Send. A second routine compares the counted time with the
 * device clock and asks again when they drift apart. Initialize has to run first, since each
 * question reads configNode.
 */
#include "framework/core/time/ServerDateTimeService.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/utilities/ReflectionUtility.h"

namespace Nembrio {

using namespace engine;
using Utility::ReflectionUtility;

// The host service has to be there first: Initialize starts its routine through it.
DESCRIBE(ServerDateTimeService) {
    c.Base<CoreService>().With(RequiredServices{ClassOf<Orvane::ITarselHostService>()});
}

namespace {

// Runs the failure callback before the refused call returns. FailedToReceive isn't raised, as the
// request that is pending goes on.
void Refuse(const char* reason, const std::function<void()>& failure) {
    Log::Warning(reason);
    if (failure) failure();
}

} // namespace

void ServerDateTimeService::Initialize() {
    configNode = Core::Config()->GetDeserializedPropertyTree<ServerDateTimeConfigNode>(
        ServerDateTimeConfigNode::ConfigKey);
    if (configNode->updateOnBackFromBackground)
        Core::TarselHost()->ApplicationPause.Add(this, &ServerDateTimeService::OnApplicationPause);
    RequestAsAtStart();
    watch = Core::TarselHost()->StartRoutine(WatchForJumps());
}

void ServerDateTimeService::Deinitialize() {
    Core::TarselHost()->ApplicationPause.Remove(this, &ServerDateTimeService::OnApplicationPause);
    retry.Stop();
    watch.Stop();
    // A late answer would otherwise reach OnCompleted, which reads `pending` after it was emptied
    // below.
    if (request) request->Completed.Remove(this, &ServerDateTimeService::OnCompleted);
    // Whoever still waits hears of the failure instead of nothing.
    if (pending) GiveUp();
}

void ServerDateTimeService::RequestAsAtStart() {
    RequestDateTime({.retryInterval = configNode->startupRetryInterval,
                     .retryAttemptsLeft = configNode->startupRetryAttempts});
}

Routine ServerDateTimeService::WatchForJumps() {
    for (;;) {
        co_await RealSeconds(1);
        // Without the test of `pending`, a long row of retries would log a refused request every
        // second.
        if (!pending && HasClockJumped()) RequestAsAtStart();
    }
}

// The counted time stands still while the machine sleeps; its clock does not.
bool ServerDateTimeService::HasClockJumped() const {
    // If the machine sleeps for 60 seconds, its clock gains 60 on the counted time, and 60 > 3
    // asks again. A clock set back gives a negative difference, hence std::abs. Before the first
    // answer there is no span source and so no jump.
    constexpr double mostDrift = 3; // seconds
    return spanSource && std::abs((Clock::LocalNow() - deviceTimeThen).TotalSeconds() -
                                  SecondsSinceTimeReceived()) > mostDrift;
}

void ServerDateTimeService::RequestDateTime(RequestConfiguration configuration) {
    if (pending)
        return Refuse("[Server DateTime] Another request is already pending", configuration.failureCallback);
    // Has to be set before Send, because a request may complete within Send and OnCompleted takes
    // the callbacks from here.
    pending = std::move(configuration);
    Send();
}

void ServerDateTimeService::RefreshDateTimeFromServer(Callback success, Callback failure) {
    RequestDateTime({.successCallback = std::move(success),
                     .failureCallback = std::move(failure),
                     .retryInterval = configNode->manualRetryInterval,
                     .retryAttemptsLeft = configNode->manualRequestRetryAttempts});
}

void ServerDateTimeService::ResendDateTimeSetRequest(Callback success, Callback failure) {
    if (pending) return Refuse("[Server DateTime] Another request for is already pending", failure);
    if (wasReceived) {
        return Refuse("[Server DateTime] The time was already received. Use `RefreshDateTimeFromServer` to "
                      "force refresh",
                      failure);
    }
    RefreshDateTimeFromServer(std::move(success), std::move(failure));
}

void ServerDateTimeService::Send() {
    // Each attempt gets a new request object, so handlers are never added twice to the same one.
    request = ReflectionUtility::CreateInstance<ServerTime::ITimeRequest>(configNode->requestProcessor);
    if (!request) {
        Log::ErrorFormat("Could not create request of type {0}", configNode->requestProcessor);
        return RetryOrGiveUp();
    }
    // Repeating can't supply a missing address, so this gives up at once, even when the attempts
    // are unlimited.
    if (request->NeedsAddress() && configNode->requestURL.empty()) return GiveUp();
    request->ParseError.Add(this, [this](const std::string& text) { ParseError.Raise(text); });
    request->Completed.Add(this, &ServerDateTimeService::OnCompleted);
    request->Send(*configNode);
}

void ServerDateTimeService::OnCompleted(std::optional<engine::DateTime> date) {
    if (!date) return RetryOrGiveUp();
    // Empties `pending` before any callback runs, so that a callback may start the next request.
    Callback success = std::exchange(pending, std::nullopt)->successCallback;
    wasReceived = true;
    received = *date;
    // Taken together with the new span source, as HasClockJumped expects both to count from the
    // same moment.
    deviceTimeThen = Clock::LocalNow();
    spanSource = ReflectionUtility::CreateInstance<ServerTime::ISpanSource>(configNode->spanSource);
    // Without a source the seconds stay 0: Current() keeps returning the received time, and no
    // jump is noticed.
    if (!spanSource)
        Log::ErrorFormat("The server time stands still: no span source {0}", configNode->spanSource);
    if (success) success();
    ReceivedSuccessfully.Raise();
}

void ServerDateTimeService::RetryOrGiveUp() {
    // The count covers the first attempt too: with 2, the first failure leaves 1 and sends again,
    // the second leaves 0 and gives up. A negative count is never lowered, so it never reaches 0.
    if (pending->retryAttemptsLeft > 0) --pending->retryAttemptsLeft;
    if (pending->retryAttemptsLeft == 0) return GiveUp();
    retry = Core::TarselHost()->StartRoutine(SendAfter(pending->retryInterval));
}

// `pending` stays set during the wait, so other requests are refused until this one has ended.
Routine ServerDateTimeService::SendAfter(float seconds) {
    co_await RealSeconds(seconds);
    Send();
}

// A time received earlier is kept and counts on; only this request is dropped, and before the
// callback, which may ask anew.
void ServerDateTimeService::GiveUp() {
    Callback failure = std::exchange(pending, std::nullopt)->failureCallback;
    Log::Info("Server Date Time request failed");
    if (failure) failure();
    FailedToReceive.Raise();
}

// Coming back uses the short manual retries, not the endless ones of the start.
void ServerDateTimeService::OnApplicationPause(bool isPaused) {
    if (!isPaused && !pending) RefreshDateTimeFromServer();
}

} // namespace Nembrio
