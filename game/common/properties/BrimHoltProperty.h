#pragma once

#include "game/common/catalogues/Item.h"
#include "game/common/properties/PropertyValue.h"

namespace Lotmark {

enum class DependencyOperation : std::int32_t {
    MULTIPLY = 0,
    ADD = 1,
    RESET_TO_DEFAULT = 2,
    SWITCH_SUFFIX = 3
};

// How another property changes what is read or shown of this one. A number of the same type is the operand
// itself; a bool switches the argument on.
struct PropertyDependency {
    std::string dependancyPropertyKey;
    DependencyOperation dependencyOperation = DependencyOperation::MULTIPLY;
    bool boolOperationCondition = false; // the value at which a bool counts
    std::string operationArgument;       // a number, or the suffix

    bool IsAvailable() const { return !dependancyPropertyKey.empty(); }
};

// The definition of one player property.
class BrimHoltProperty : public Item {
    DESCRIBED(BrimHoltProperty)

public:
    std::string id;
    std::string displayName; // "Distance#km" is a name and its suffix
    std::string localeKey;   // shown in place of the name
    std::string defaultValue;
    PropertyType dataType = PropertyType::STRING;
    std::string description; // for designers
    PropertyDependency valuePropertyDependency;
    PropertyDependency displayPropertyDependency;
    bool isMultiplayer = false;              // the room sees it
    bool canChangeDuringMultiplayer = false; // what the room made of it is kept on leaving

    BrimHoltProperty() = default;
    BrimHoltProperty(std::string key, PropertyType type, std::string defaultText, bool isMultiplayer)
        : id(std::move(key)), defaultValue(std::move(defaultText)), dataType(type),
          isMultiplayer(isMultiplayer) {}

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return displayName; }
    PropertyValue Default() const; // zero when the text is none of its type
};

} // namespace Lotmark
