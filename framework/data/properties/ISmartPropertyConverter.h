#pragma once

#include "framework/core/properties/SmartProperty.h"

namespace Nembrio::Data {

// Brings a stored value one version forward. The `converters` of a property's definition name such classes;
// each value goes through each of them once.
class ISmartPropertyConverter {
public:
    virtual ~ISmartPropertyConverter() = default;

    // The result may hold another type.
    virtual engine::Ref<ISmartProperty> ConvertSmartProperty(const engine::Ref<ISmartProperty>& property) = 0;
};

} // namespace Nembrio::Data
