#pragma once

#include "engine/net/Http.h"
#include "framework/core/spare/WebRequestPayload.h"

namespace Nembrio::Web {

struct WebResponse {
    std::string Text;    // the body, also of a refusal
    std::string message; // why it failed
    int code = 0;        // the status; 0 when no server answered
    bool success = false;
};

// A request whose answer is a text. Make it with engine::Make, set it up, send it and read it in its events;
// it lives until they are over. They come on a pool thread unless the main one is asked for.
class WebRequest final : public engine::Described {
    DESCRIBED(WebRequest)

public:
    inline static bool DispatchEventsToMainThreadByDefault = false;

    explicit WebRequest(std::string url)
        : WebRequest(std::move(url), UrlEncodedPayload::CreateFromDictionary({})) {}
    WebRequest(std::string url, std::shared_ptr<IWebRequestPayload> payload);

    std::string Url;
    std::shared_ptr<IWebRequestPayload> Payload;
    std::string ContentType;
    std::string Method;
    int Timeout = 10'000; // milliseconds
    std::string Authorization;
    bool AutomaticDecompression = false;
    bool DispatchEventsInMainThread = DispatchEventsToMainThreadByDefault;

    std::string FullUrl() const { return Payload->AttachToUri() ? Url + Payload->Payload : Url; }
    void SetRequestHeader(const std::string& name, std::string value) {
        customHeaders[name] = std::move(value);
    }

    void Send(std::function<void()> callback = {}); // called after the events
    bool Sent() const { return call.has_value(); }
    void Abort();

    bool HasResponse() const { return response.has_value(); }
    const WebResponse& Response() const { return response.value(); }
    std::optional<std::string> GetResponseHeader(std::string_view name) const;

    engine::Event<> Succeeded;
    engine::Event<> Failed;
    engine::Event<> Executed; // after either

private:
    engine::HttpRequest Prepare() const;
    void FinalizeRequest(const engine::HttpAnswer& answer, const std::function<void()>& callback);

    std::map<std::string, std::string> customHeaders;
    std::optional<engine::HttpCall> call;
    std::optional<WebResponse> response;
};

} // namespace Nembrio::Web
