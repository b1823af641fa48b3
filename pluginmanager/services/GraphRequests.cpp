/*
 * Sends requests to the social network one at a time from a queue. Add appends a request and
 * starts sending only if nothing else is queued; OnReply hands the answer to the handler of the
 * front request, removes that request and sends the next. The front entry therefore stays in the
 * queue until its reply has been handled.
 */
#include "pluginmanager/services/GraphRequests.h"

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "pluginmanager/common/Patience.h"
#include "pluginmanager/services/NetworkAnswer.h"

namespace PM {

using namespace engine;
using partners::NetworkReply;

DESCRIBE(GraphRequests) {
    c.Base<Component>();
}

void GraphRequests::Add(std::string path, HttpMethod method, const ValueMap& parameters,
                        CompletionHandler completed) {
    Request request{std::move(path), method, {}, std::move(completed)};
    if (parameters.Size() > 0) {
        request.form.emplace();
        for (const auto& [name, value] : parameters) request.form->emplace_back(name, value.ToText());
    }
    waiting.push_back(std::move(request));
    // A size of 1 means that nothing is on its way. With 2 or more, OnReply will get to this
    // request later.
    if (waiting.size() == 1) SendNext();
}

void GraphRequests::SendNext() {
    if (waiting.empty()) return;
    const Request& next = waiting.front();
    auto& network = Device::Get<partners::SocialNetwork>();
    InTime(*this, network.Graph(next.path, next.method, next.form)).Then(this, &GraphRequests::OnReply);
}

// A handler that fails keeps nobody else waiting.
void GraphRequests::OnReply(const Answer<NetworkReply>& reply) {
    CompletionHandler completed = waiting.front().completed;
    try {
        NetworkAnswer answer(reply);
        if (completed) completed(answer.Error(), answer.Result());
    } catch (const std::exception& error) {
        LogWarning(std::string("FacebookProvider::Facebook API Callback exception: ") + error.what());
    }
    // Removed only after the handler has run. A handler that calls Add then finds the queue still
    // occupied and merely appends; popping earlier would let both Add and the SendNext below send
    // the same request.
    waiting.pop_front();
    SendNext();
}

} // namespace PM
