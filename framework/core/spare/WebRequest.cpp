/*
 * Sends an HTTP request assembled from public fields and turns the answer into a stored response,
 * events and a callback. The payload decides whether its text goes into the address or the body.
 * The end is handled either through the call's own continuation or by a pool thread that waits for
 * it.
 */
#include "framework/core/spare/WebRequest.h"

#include "engine/base/WorkerPool.h"

namespace Nembrio::Web {

using namespace engine;

DESCRIBE(WebRequest) {
    c.Base<Described>();
}

WebRequest::WebRequest(std::string url, std::shared_ptr<IWebRequestPayload> payload)
    : Url(std::move(url)), Payload(std::move(payload)), ContentType(Payload->ContentType()),
      Method(Payload->DefaultMethod()) {}

HttpRequest WebRequest::Prepare() const {
    HttpRequest request(FullUrl());
    request.method = Method;
    // Milliseconds become seconds, with fractions kept: 1500 gives 1.5.
    request.timeLimit = Timeout / 1000.0;
    request.unpack = AutomaticDecompression;
    if (!ContentType.empty()) request.Header("Content-Type", ContentType);
    for (const auto& [name, value] : customHeaders) request.Header(name, value);
    if (!Authorization.empty()) request.Header("Authorization", Authorization);
    if (!Payload->AttachToUri())
        request.body =
            Payload->BinaryData ? std::string(engine::AsText(*Payload->BinaryData)) : Payload->Payload;
    return request;
}

void WebRequest::Send(std::function<void()> callback) {
    call = http.Send(Prepare());
    // Both closures hold this reference, which keeps the request alive until its events are over.
    Ref<WebRequest> self(this);
    if (DispatchEventsInMainThread)
        call->Then([self, callback](const auto& answer) { self->FinalizeRequest(answer.Value(), callback); });
    else
        RunOnPool([self, callback, sent = *call] { self->FinalizeRequest(sent.Wait(), callback); });
}

void WebRequest::Abort() {
    if (call) call->Cancel();
}

std::optional<std::string> WebRequest::GetResponseHeader(std::string_view name) const {
    const std::string* value = call && call->IsDone() ? call->Value().Header(name) : nullptr;
    return value ? std::optional(*value) : std::nullopt;
}

void WebRequest::FinalizeRequest(const HttpAnswer& answer, const std::function<void()>& callback) {
    // Stored before the events are raised, so that their handlers can read Response().
    response = WebResponse{answer.Text(), answer.error, answer.status, answer.Ok()};
    (answer.Ok() ? Succeeded : Failed).Raise();
    Executed.Raise();
    if (callback) callback();
}

} // namespace Nembrio::Web
