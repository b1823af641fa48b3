/*
 * Builds the two kinds of payload: a query string for the address, and JSON text with its bytes
 * for the body.
 */
#include "framework/core/spare/WebRequestPayload.h"

#include "engine/base/PercentEncoding.h"

namespace Nembrio::Web {

using namespace engine;

std::shared_ptr<UrlEncodedPayload> UrlEncodedPayload::CreateFromDictionary(const Parameters& parameters) {
    auto made = std::make_shared<UrlEncodedPayload>();
    // The pairs a=1 and b=2 give "?a=1&b=2"; no pairs give an empty text, which leaves the address
    // unchanged.
    for (const auto& [name, value] : parameters)
        made->Payload += (made->Payload.empty() ? "?" : "&") + name + "=" + PercentEncode(value);
    return made;
}

std::shared_ptr<JsonPayload> JsonPayload::FromText(std::string json) {
    auto made = std::make_shared<JsonPayload>();
    // The bytes are copied first, because the next line empties json.
    made->BinaryData = Bytes(json.begin(), json.end());
    made->Payload = std::move(json);
    return made;
}

} // namespace Nembrio::Web
