// The ways to ask for the time that the configuration can choose from.

#include "engine/base/Clock.h"
#include "engine/net/Http.h"
#include "framework/core/logging/Log.h"
#include "framework/core/time/ITimeRequest.h"

namespace Nembrio::ServerTime {

using namespace engine;

// Trusts the player's own clock, for as long as there is no time server.
class DeviceClockTimeRequest final : public Described, public ITimeRequest {
    DESCRIBED(DeviceClockTimeRequest)

public:
    bool NeedsAddress() const override { return false; }
    // Completes before Send returns, so listeners have to be added before the call. The settings
    // play no part.
    void Send(const ServerDateTimeConfigNode&) override { Completed.Raise(Clock::LocalNow()); }
};

// Asks a web server. Its kinds differ in what they report.
class HttpTimeRequest : public Described, public ITimeRequest {
    DESCRIBED(HttpTimeRequest)

public:
    bool NeedsAddress() const final { return true; }
    void Send(const ServerDateTimeConfigNode& settings) final {
        HttpRequest request(settings.requestURL);
        request.timeLimit = settings.timeout;
        http.Send(request).Then(this, &HttpTimeRequest::Read);
    }

private:
    // Called for each answer, good or bad, before it is judged.
    virtual void Report(const HttpAnswer& answer) const = 0;
    // Called only when the request succeeded but its text is no date.
    virtual std::string Complaint(const HttpAnswer& unreadable) const = 0;

    // Ends in exactly one Completed on either path, which the service relies on to retry or to
    // finish.
    void Read(const engine::Answer<HttpAnswer>& call) {
        const HttpAnswer& answer = call.Value();
        Report(answer);
        // A failed request has no date to parse, so it raises no ParseError.
        if (!answer.Ok()) return Completed.Raise(std::nullopt);
        // The service compares and counts in local time, so the date is wanted in that zone.
        auto date = ParseDateTime(answer.Text(), ZoneOfResult::Local);
        // Raised before Completed, so listeners learn the reason before a retry or the final
        // failure. The empty date then goes on to Completed and counts as a failed attempt.
        if (!date) ParseError.Raise(Complaint(answer));
        Completed.Raise(date);
    }
};

// Reports every answer.
class OrvaneWebRequestTimeRequest final : public HttpTimeRequest {
    DESCRIBED(OrvaneWebRequestTimeRequest)

    void Report(const HttpAnswer& answer) const override {
        // A good answer with status 200 logs just the code; the error text follows only after a
        // failure.
        Log::InfoFormat("ServerDateTime request result. Response code: {0}{1}", answer.status,
                        answer.Ok() ? "" : " Error message: " + answer.error);
    }
    std::string Complaint(const HttpAnswer& unreadable) const override {
        return Format(
            "Error with server response when parsing date & time.\nStatusCode: {0}\nReceived data: {1}",
            unreadable.status, unreadable.Text());
    }
};

// Reports only failures.
class HttpClientTimeRequest final : public HttpTimeRequest {
    DESCRIBED(HttpClientTimeRequest)

    void Report(const HttpAnswer& answer) const override {
        // A bad status has a code to show, while a transport fault has only its error text. The
        // last branch takes the remaining failures; a good answer matches none and logs nothing.
        if (answer.fault == HttpFault::Status)
            Log::InfoFormat("ServerDateTime request result. Response code: {0}.", answer.status);
        else if (answer.fault == HttpFault::Transport)
            Log::InfoFormat("ServerDateTime request result. Response is null. Error message: {0}.",
                            answer.error);
        else if (!answer.Ok())
            Log::InfoFormat("ServerDateTime request result. Error message: {0}.", answer.error);
    }
    std::string Complaint(const HttpAnswer& unreadable) const override {
        return "Error with server response when parsing date & time.\n Received data: " + unreadable.Text() +
               ".";
    }
};

// The interface has no fields to list; the entry lets the classes below name it as a base.
DESCRIBE(ITimeRequest) {}
DESCRIBE(DeviceClockTimeRequest) {
    c.Base<Described, ITimeRequest>();
}
// Can't be created itself, as Report and Complaint are pure. The web requests below reach
// ITimeRequest through it.
DESCRIBE(HttpTimeRequest) {
    c.Base<Described, ITimeRequest>();
}
DESCRIBE(OrvaneWebRequestTimeRequest) {
    c.Base<HttpTimeRequest>();
}
DESCRIBE(HttpClientTimeRequest) {
    // The given name lacks the ServerTime part of the C++ namespace, unlike the default
    // requestProcessor, so it can't be worked out from the code's namespace.
    c.Name("Nembrio.HttpClientTimeRequest").Formerly("Nembrio.ServerTime.CoreWebRequestTimeRequest");
    c.Base<HttpTimeRequest>();
}

} // namespace Nembrio::ServerTime
