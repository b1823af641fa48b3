/*
 * Turns the members of a JSON object into a ValueMap, one level deep, with simple values keeping
 * their kind.
 */
#include "pluginmanager/common/JsonValues.h"

namespace PM {

using namespace engine;

namespace {

Value ToValue(const JsonValue& json) {
    switch (json.Kind()) {
    case JsonKind::None: return {};
    case JsonKind::Bool: return Value::Of(json.Bool());
    case JsonKind::Integer: return Value::Of(json.Integer());
    case JsonKind::Number: return Value::Of(json.Number());
    // Strings end here, and so do arrays and objects, which are handed on as text.
    default: return Value::Of(json.Text());
    }
}

} // namespace

ValueMap ToValues(const JsonValue& object) {
    ValueMap values;
    for (const auto& [name, value] : object.Members()) values.Set(name, ToValue(value));
    return values;
}

} // namespace PM
