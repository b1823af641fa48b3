/*
 * Settles whether a server may be asked: an address that does not parse, or whose scheme is not
 * exactly "https", is refused.
 */
#include "pluginmanager/common/Web.h"

#include "engine/net/Address.h"

namespace PM {

using namespace engine;

Answer<HttpAnswer> Web::Send(HttpRequest) {
    HttpAnswer answer;
    answer.fault = HttpFault::Transport;
    return Answer<HttpAnswer>::Given(answer);
}

bool Web::IsPermitted(std::string_view address) {
    std::optional<Address> parts = Address::Parse(address);
    return parts && parts->scheme == "https";
}

} // namespace PM
