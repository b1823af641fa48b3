/*
 * Keeps one record per property key and decides which container each record belongs to. Records
 * arrive in two ways: the game asks for a property, which makes it with a default value, or a
 * container hands over what it has loaded, which is first converted to the current format. Either
 * may come first, so both paths reconcile with a record that already exists. The configuration
 * outranks the game's request, and the request outranks the place of loading. When a record with a
 * stored value changes its container, the move is listed with its source until ForgetMoves.
 */
#include "framework/data/properties/Properties.h"

#include "engine/base/Guarded.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utilities/ReflectionUtility.h"
#include "framework/data/properties/ISmartPropertyConverter.h"

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(ISmartPropertyConverter) {}

namespace {

// Classes are compared by address, so a derived or convertible value type counts as a different
// one.
bool HoldsType(const PropertyData& record, const Class& valueType) {
    if (&record.property->ValueClass() == &valueType) return true;
    Log::ErrorFormat("Property with Key '{0}' was already created with different type '{1}'.", record.key,
                     record.property->GetClass().Name());
    return false;
}

const Class* PropertyTypeFor(const Class& valueType) {
    static std::unordered_map<const Class*, const Class*> known; // listing the generics takes long
    // The index operator enters null for a type not seen before. A hit fills that entry through
    // the reference; a miss leaves the null, so the same type is searched for again next time.
    const Class*& type = known[&valueType];
    if (type) return type;
    for (const Class* generic : Registry::Generics()) {
        if (generic->Element() == &valueType && generic->DerivesFrom<ISmartProperty>()) return type = generic;
    }
    return nullptr;
}

// Null means failure, whether no converter could be made from the name or the conversion left no
// result.
Ref<ISmartProperty> Convert(const Ref<ISmartProperty>& property, const std::string& converterName) {
    auto converter = Utility::ReflectionUtility::CreateInstance<ISmartPropertyConverter>(converterName);
    Ref<ISmartProperty> converted;
    if (converter) Guarded(converterName, [&] { converted = converter->ConvertSmartProperty(property); });
    return converted;
}

// All the missing converters or none of them.
void UpdatePropertyFormat(PropertyData& record, const std::vector<std::string>& converters) {
    // The version counts the converters already applied. With version 1 and three converters, the
    // loop runs converters[1] and converters[2], and the record ends at version 3. An equal or
    // higher version changes nothing.
    if (record.version >= converters.size()) return;
    // The steps work on a local reference, so when a later converter fails the record keeps its
    // former property together with its former version, and the update can be tried again at the
    // next load.
    Ref<ISmartProperty> property = record.property;
    for (std::size_t i = record.version; i < converters.size(); ++i) {
        property = Convert(property, converters[i]);
        if (property) continue;
        return Log::ErrorFormat(
            "Unable to create converter '{0}'. Data of property '{1}' will not be updated", converters[i],
            record.key);
    }
    record.property = property;
    record.version = std::uint32_t(converters.size());
}

} // namespace

Ref<ISmartProperty> Properties::GetProperty(std::string_view key, const Class& propertyType,
                                            const void* defaultValue,
                                            std::optional<std::string_view> containerKey) {
    // A call without a container key leaves the container of an existing record alone; only a call
    // with one goes through Request. `propertyType` must be a property class with an element type,
    // as that is what gets compared.
    const Ref<PropertyData>* record = records.Find(key);
    if (!record) return Create(key, propertyType, defaultValue, containerKey);
    if (!HoldsType(**record, *propertyType.Element())) return nullptr;
    if (containerKey) Request(*record, *containerKey);
    return (*record)->property;
}

Ref<ISmartProperty> Properties::GetUntypedProperty(std::string_view key, const Class& valueType,
                                                   const engine::Value& defaultValue,
                                                   std::string_view containerKey) {
    // An existing property is returned whatever its value type, so callers must look at the type
    // themselves. The checks below concern new properties only.
    if (const Ref<PropertyData>* record = records.Find(key)) {
        Request(*record, containerKey);
        return (*record)->property;
    }
    const Class* propertyType = PropertyTypeFor(valueType);
    if (!propertyType) {
        Exceptions::Throw(
            std::invalid_argument(Format("Failed to create SmartProperty of type '{0}'", valueType.Name())));
        return nullptr;
    }
    // An empty default passes; a filled one must have exactly the value type, because Create
    // receives only its bare data pointer.
    if (defaultValue && defaultValue.GetClass() != &valueType) {
        Exceptions::Throw(std::invalid_argument(
            Format("Cannot assign value '{0}' of type '{1}' to SmartProperty of type '{2}'",
                   defaultValue.ToText(), defaultValue.GetClass()->Name(), propertyType->Name())));
        return nullptr;
    }
    return Create(key, *propertyType, defaultValue.Data(), containerKey);
}

Ref<PropertyData> Properties::GetPropertyData(std::string_view key) const {
    const Ref<PropertyData>* record = records.Find(key);
    return record ? *record : nullptr;
}

// Goes by the current container, so a record loaded from A but requested for B is listed under B.
// The result is a separate list, which lets MoveProperties change the keys while walking it.
RecordList Properties::GetRecords(std::string_view containerKey) const {
    RecordList found;
    for (const auto& [key, record] : records) {
        if (record->CurrentDataContainerKey() == containerKey) found.push_back(record);
    }
    return found;
}

bool Properties::RemoveProperty(std::string_view key) {
    // This reference keeps the record alive past Erase, so that listeners still receive it whole.
    Ref<PropertyData> record = GetPropertyData(key);
    if (!record) return false;
    records.Erase(key);
    PropertyRemoved.Raise(record);
    return true;
}

void Properties::SetPropertyData(const std::string& key, const Ref<PropertyData>& loaded,
                                 const std::string& containerKey) {
    // The key is not among the stored fields, so it has to be filled in again after loading.
    loaded->key = key;
    Ref<PropertyData> record = GetPropertyData(key);
    Placement placement = FindPlacement(key);
    // The strongest claim is applied last. A value loaded from A, requested for B and configured
    // for C gets C as its home; without the configuration it gets B, and with neither it stays in
    // A.
    std::string home = containerKey;
    if (record && !record->requestDataContainerKey.empty()) home = record->requestDataContainerKey;
    if (placement.container) home = placement.container->key;
    // What a move that was cut short has left behind is older than the copy in the new place.
    if (record && home != containerKey && record->loadingDataContainerKey == home) return;
    // Conversion comes before the type check below, since a converter may change the type and the
    // game's record already has the new one.
    if (placement.definition) UpdatePropertyFormat(*loaded, placement.definition->converters);

    // A key not yet known takes over the loaded record itself. PropertyCreated is not raised here,
    // so the aggressive saving does not write back what was just read.
    if (!record) {
        record = loaded;
        records.Add(key, record);
    } else if (!HoldsType(*record, loaded->property->ValueClass())) {
        return;
    }
    // `loaded` has been through the converters by now, so its version describes the value that is
    // set below.
    record->version = loaded->version;
    record->loadingDataContainerKey = containerKey;
    // Only the configuration needs writing down here; a home that came from an earlier request
    // already stands in the record.
    if (placement.container && home != containerKey) {
        Log::InfoFormat(
            "Changing dataContainerKey for Property '{0}' from '{1}' to '{2}' based on change in config.",
            key, containerKey, home);
        record->requestDataContainerKey = home;
    }
    ListMove(record, containerKey);
    // The value comes last because setting it may wake change listeners, such as the automatic
    // save, which should find version, container and move already settled. A record that is
    // `loaded` itself has the value already.
    if (record != loaded) record->property->SetUntypedValue(loaded->property->UntypedValue());
}

void Properties::MoveProperties(const std::string& source, const std::string& destination) {
    for (const Ref<PropertyData>& record : GetRecords(source)) {
        // Overrides any earlier request, and takes the destination as given, without the check
        // that ResolveContainer makes.
        record->requestDataContainerKey = destination;
        ListMove(record, source);
    }
}

// A record moved from A to B and then to C is listed twice, with sources A and B, so the answer is
// true for all three containers.
bool Properties::WasPropertyMovedToOrFromContainer(std::string_view containerKey) const {
    return std::ranges::any_of(movedProperties, [&](const Move& move) {
        return move.source == containerKey || move.record->CurrentDataContainerKey() == containerKey;
    });
}

Properties::Placement Properties::FindPlacement(std::string_view key) const {
    // Before Initialize there is no configuration: no key has a place, and its version is 0.
    if (!dataConfigNode) return {};
    for (const auto& container : dataConfigNode->GetAllDataContainers()) {
        // The first container that defines the key wins. Both pointers lead into the
        // configuration, so use them at once and don't keep them.
        if (const auto* definition = container->FindPropertyDefinition(key))
            return {container.Get(), definition};
    }
    return {};
}

// The configured container wins over the requested one; a requested one without configuration for
// the key must at least exist. Otherwise the empty result makes the property a temporary one.
std::string Properties::ResolveContainer(std::string_view key, std::string_view requested) const {
    if (const auto* configured = FindPlacement(key).container) {
        if (configured->key != requested)
            Log::WarningFormat("Trying to get property '{0}' from container '{1}', but it is configured in "
                               "Data Config with container '{2}'. Container '{2}' will be used for this "
                               "property.",
                               key, requested, configured->key);
        return configured->key;
    }
    if (dataConfigNode && dataConfigNode->FindDataContainer(requested)) return std::string(requested);
    Log::ErrorFormat("Attempting to GetProperty '{0}' from data container '{1}', but '{1}' is not valid data "
                     "container. Property will not be saved.",
                     key, requested);
    return "";
}

Ref<ISmartProperty> Properties::Create(std::string_view key, const Class& propertyType,
                                       const void* defaultValue,
                                       std::optional<std::string_view> containerKey) {
    Ref<ISmartProperty> property = As<ISmartProperty>(propertyType.Create());
    property->SetUntypedValue(engine::Value(property->ValueClass(), defaultValue));
    Ref<PropertyData> record = Make<PropertyData>();
    record->key = key;
    record->property = property;
    // Also for a temporary one: its value has today's format, should it be saved one day.
    record->version = FindPlacement(key).Version();
    // Without a container key the request stays empty, which is what marks the property as
    // temporary.
    if (containerKey) record->requestDataContainerKey = ResolveContainer(key, *containerKey);
    Log::InfoFormat(
        "Create Property data '{0}' with default value '{1}', Data Container '{2}', version '{3}'", key,
        [&] { return property->ToString(); }, record->requestDataContainerKey, record->version);
    // The record goes into the map before the event, so that listeners can find it by its key.
    records.Set(record->key, record);
    PropertyCreated.Raise(record);
    return property;
}

// The first request decides the container.
void Properties::Request(const Ref<PropertyData>& record, std::string_view containerKey) {
    // A reference into the record: the assignments below change its container directly.
    std::string& requested = record->requestDataContainerKey;
    if (requested == containerKey) return;
    if (!requested.empty())
        return Log::ErrorFormat("You are trying to access property '{0}' from two different data containers: "
                                "'{1}' and '{2}'. This is not supported. Call either GetProperty or "
                                "GetTemporaryProperty for one property key.",
                                record->key, requested, containerKey);

    const std::string& source = record->loadingDataContainerKey;
    // A temporary property becomes a saved one here. If it has no stored value there is nothing to
    // move, and the method ends with the next line.
    requested = containerKey;
    if (source.empty() || source == containerKey) return;

    // A stored value leaves only for a container that will keep it.
    if (FindPlacement(record->key).container) {
        requested = ResolveContainer(record->key, containerKey);
    } else if (!dataConfigNode->FindDataContainer(containerKey)) {
        Log::ErrorFormat("There is no data container '{0}'. Property '{1}' stays in '{2}'.", containerKey,
                         record->key, source);
        // Going back to the source, not to an empty key, keeps the request decided, so a later
        // call for yet another container is turned down above.
        requested = source;
    }
    if (requested == source) return;
    Log::InfoFormat("Changing container for property '{0}' from '{1}' to '{2}' based on request change.",
                    record->key, source, requested);
    ListMove(record, source);
}

// Call this after the request key has been set, since it compares the new container with the
// source. A record that stays where it was is not listed.
void Properties::ListMove(const Ref<PropertyData>& record, const std::string& source) {
    if (record->CurrentDataContainerKey() == source) return;
    movedProperties.push_back({record, source});
    ++moveCount;
}

} // namespace Nembrio::Data
