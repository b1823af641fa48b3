/*
 * Describes the property definition, its types and its dependencies to the class system, and turns
 * a definition's default text into a typed value.
 */
#include "game/common/properties/BrimHoltProperty.h"

#include "engine/base/Number.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PropertyType) {
    c.VALUE(STRING).VALUE(BOOL).VALUE(INT).VALUE(FLOAT).VALUE(NONE);
}

DESCRIBE(DependencyOperation) {
    c.VALUE(MULTIPLY).VALUE(ADD).VALUE(RESET_TO_DEFAULT).VALUE(SWITCH_SUFFIX);
}

DESCRIBE(PropertyDependency) {
    c.FIELD(dependancyPropertyKey).FIELD(dependencyOperation);
    c.FIELD(boolOperationCondition).FIELD(operationArgument);
}

DESCRIBE(BrimHoltProperty) {
    c.Base<Item>().FIELD(id).FIELD(displayName).FIELD(localeKey).FIELD(defaultValue).FIELD(dataType);
    c.FIELD(description).FIELD(valuePropertyDependency).FIELD(displayPropertyDependency);
    c.FIELD(isMultiplayer).FIELD(canChangeDuringMultiplayer);
}

PropertyValue BrimHoltProperty::Default() const {
    // The type of the result follows dataType: "12" becomes the number 12 for INT but stays text
    // for STRING.
    switch (dataType) {
    case PropertyType::BOOL: return ParseBool(defaultValue).value_or(false);
    case PropertyType::INT: return ParseInt(defaultValue).value_or(0);
    case PropertyType::FLOAT: return ParseFloat(defaultValue).value_or(0);
    // STRING and NONE both come here and give the text unchanged.
    default: return defaultValue;
    }
}

} // namespace Lotmark
