#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"
#include "pluginmanager/partners/SocialNetwork.h"

#include <deque>

namespace PM {

// Questions to the social network, which are answered one after the other in the order of their calls.
class GraphRequests : public engine::Component {
    DESCRIBED(GraphRequests)

public:
    using CompletionHandler = Nembrio::Plugins::IFacebook::CompletionHandler;

    // The handler gets an error, or the members of the answer as a ValueMap.
    void Add(std::string path, HttpMethod method, const ValueMap& parameters, CompletionHandler completed);

private:
    struct Request {
        std::string path;
        HttpMethod method;
        std::optional<partners::SocialNetwork::Form> form;
        CompletionHandler completed;
    };

    void SendNext();
    void OnReply(const engine::Answer<partners::NetworkReply>& reply);

    std::deque<Request> waiting; // the first one is on its way
};

} // namespace PM
