/*
 * Turns settings written as text into numbers on request, so a text is parsed anew at each call.
 */
#include "game/common/config/MiscParametersConfigNode.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MiscParameter) {
    c.FIELD(sKey).FIELD(sValue);
}

DESCRIBE(MiscParametersConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(miscParameters).FIELD(ID).FIELD(Value);
}

namespace {

template <class T>
T NumberOrZero(const MiscParameter& parameter, std::optional<T> number) {
    // The text goes into the warning because the returned 0 looks the same as a written "0". A
    // setting read often repeats its warning each time.
    if (!number && !parameter.sValue.empty())
        Nembrio::Log::WarningFormat("The setting {0} is no number: '{1}'", parameter.sKey, parameter.sValue);
    return number.value_or(0);
}

} // namespace

int MiscParameter::GetInt() const {
    return NumberOrZero(*this, ParseInt(sValue));
}

float MiscParameter::GetFloat() const {
    return NumberOrZero(*this, ParseFloat(sValue));
}

Ref<MiscParametersConfigNode> MiscParametersConfigNode::Config() {
    // The list is looked up under the node's own key, the same that Key() returns.
    return Core::Config()->GetDeserializedPropertyTree<MiscParametersConfigNode>(configKey);
}

} // namespace Lotmark
