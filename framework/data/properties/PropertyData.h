#pragma once

#include "framework/core/properties/ISmartProperty.h"

namespace Nembrio::Data {

// The record of one property: what is stored of it, and which container it belongs to.
class PropertyData : public engine::Described {
    DESCRIBED(PropertyData)

public:
    // Empty for a temporary property.
    const std::string& CurrentDataContainerKey() const {
        return requestDataContainerKey.empty() ? loadingDataContainerKey : requestDataContainerKey;
    }

    engine::Ref<ISmartProperty> property;
    std::uint32_t version = 0; // how many converters the value has been through

    // Not stored.
    std::string key;
    std::string requestDataContainerKey; // the one that the game or the configuration asks for
    std::string loadingDataContainerKey; // the one its value came from; empty while it has its default
};

using Records = engine::OrderedMap<std::string, engine::Ref<PropertyData>>; // by property key
using RecordList = std::vector<engine::Ref<PropertyData>>;

} // namespace Nembrio::Data
