#pragma once

#include "framework/data/config/DataConfigNode.h"
#include "framework/data/properties/PropertyData.h"

namespace Nembrio::Data {

// Holds the one record of each property key, and knows which records have changed their container.
class Properties {
public:
    // A record that has left a container, whose storage may still hold the only copy.
    struct Move {
        engine::Ref<PropertyData> record;
        std::string source;
    };

    void Initialize(engine::Ref<Configuration::DataConfigNode> node) { dataConfigNode = std::move(node); }

    // Finds the property or makes it; a temporary one without a container. None when the key has a value of
    // another type. `defaultValue` points to a value of the property's type.
    engine::Ref<ISmartProperty> GetProperty(std::string_view key, const engine::Class& propertyType,
                                            const void* defaultValue,
                                            std::optional<std::string_view> containerKey);
    // The same by the type of the value, which a property that exists need not have.
    engine::Ref<ISmartProperty> GetUntypedProperty(std::string_view key, const engine::Class& valueType,
                                                   const engine::Value& defaultValue,
                                                   std::string_view containerKey);

    engine::Ref<PropertyData> GetPropertyData(std::string_view key) const;
    RecordList GetRecords(std::string_view containerKey) const;
    bool RemoveProperty(std::string_view key);

    // Takes in what a container has loaded. A property that the game already holds gets the value.
    void SetPropertyData(const std::string& key, const engine::Ref<PropertyData>& loaded,
                         const std::string& containerKey);

    void MoveProperties(const std::string& source, const std::string& destination);
    const std::vector<Move>& MovedProperties() const { return movedProperties; }
    bool WasPropertyMovedToOrFromContainer(std::string_view containerKey) const;
    int MoveCount() const { return moveCount; } // of all moves ever listed
    void ForgetMoves() { movedProperties.clear(); }

    engine::Event<const engine::Ref<PropertyData>&> PropertyCreated;
    engine::Event<const engine::Ref<PropertyData>&> PropertyRemoved;

private:
    // Where the configuration puts a key.
    struct Placement {
        const Configuration::DataContainerConfiguration* container = nullptr;
        const Configuration::PropertyDefinition* definition = nullptr;

        std::uint32_t Version() const {
            return definition ? std::uint32_t(definition->converters.size()) : 0;
        }
    };

    Placement FindPlacement(std::string_view key) const;
    std::string ResolveContainer(std::string_view key, std::string_view requested) const;
    engine::Ref<ISmartProperty> Create(std::string_view key, const engine::Class& propertyType,
                                       const void* defaultValue,
                                       std::optional<std::string_view> containerKey);
    void Request(const engine::Ref<PropertyData>& record, std::string_view containerKey);
    void ListMove(const engine::Ref<PropertyData>& record, const std::string& source);

    engine::Ref<Configuration::DataConfigNode> dataConfigNode;
    Records records;
    std::vector<Move> movedProperties;
    int moveCount = 0;
};

} // namespace Nembrio::Data
