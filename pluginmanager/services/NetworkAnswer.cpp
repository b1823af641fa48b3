/*
 * Turns a network reply into either an error text or a map of members. The constructor reads the
 * text once, and Error and Result derive from what it kept.
 */
#include "pluginmanager/services/NetworkAnswer.h"

#include "pluginmanager/common/JsonValues.h"

namespace PM {

using namespace engine;

NetworkAnswer::NetworkAnswer(const Answer<partners::NetworkReply>& reply) {
    if (!reply.Succeeded()) return;
    raw = reply.Value().text;
    try {
        JsonValue read = JsonValue::Read(raw);
        if (read.Kind() == JsonKind::Object) json = std::move(read);
    } catch (const JsonError&) {
    }
}

std::string NetworkAnswer::Error() const {
    // A failed reply leaves raw empty too, so it ends here. Other errors return the whole raw
    // text.
    if (raw.empty()) return "FB_RESULT_IS_EMPTY";
    return json.IsNone() || json.Has("error") ? raw : "";
}

Value NetworkAnswer::Result() const {
    return Error().empty() ? Value::Of(ToValues(json)) : Value();
}

} // namespace PM
