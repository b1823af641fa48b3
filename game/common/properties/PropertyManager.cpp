/*
 * Reads and writes the player's typed values through the data service. A read finds the
 * definition, lets LoadStored choose the storage key and type, and then ApplyDependency may change
 * a number on its way out. A write checks the type, stores the plain value and may show a defined
 * one to the room. The definitions and the scenario prefix are shared by these static calls, and
 * Initialize sets them up and follows their changes.
 */
#include "game/common/properties/PropertyManager.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/networking/Networking.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/properties/BrimHoltProperties.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(PropertyManager) {
    // Initialize takes its definitions from the one service and stores their defaults in the
    // other, so it needs both.
    c.Base<Nembrio::CoreService>().With(
        Nembrio::RequiredServices{ClassOf<Nembrio::Data::IDataService>(), ClassOf<BrimHoltProperties>()});
}

namespace {

PropertyType TypeOfStored(std::string_view storageKey) {
    const Class* type = Core::Data()->GetPropertyValueType(storageKey);
    // No stored class means that the key has no value yet; a class other than the three below
    // counts as text.
    if (!type) return PropertyType::NONE;
    if (type == &ClassOf<int>()) return PropertyType::INT;
    if (type == &ClassOf<float>()) return PropertyType::FLOAT;
    return type == &ClassOf<bool>() ? PropertyType::BOOL : PropertyType::STRING;
}

// Stores `initial` when the key is new, and answers it when the key holds another type.
PropertyValue ReadStored(std::string_view storageKey, const PropertyValue& initial) {
    // The type that `initial` holds picks T, so the answer has that same type whatever the store
    // contains.
    auto read = [&]<class T>(const T& value) -> PropertyValue {
        auto stored = Core::Data()->GetProperty<T>(storageKey, value);
        return stored ? stored->Value() : value;
    };
    return std::visit(read, initial);
}

void WriteStored(std::string_view storageKey, const PropertyValue& value) {
    auto write = [&]<class T>(const T& held) {
        // Without a property of this type for the key, the write is dropped silently.
        if (auto stored = Core::Data()->GetProperty<T>(storageKey)) stored->SetValue(held);
    };
    std::visit(write, value);
}

// Of a dependency on a bool: whether that has the value at which it counts.
bool IsSwitchedOn(const PropertyDependency& dependency) {
    // The type is checked first, because loading another type as a bool would log an error. A free
    // key has the type NONE here and so never counts as switched on.
    return PropertyManager::GetPropertyTypeEnum(dependency.dependancyPropertyKey) == PropertyType::BOOL &&
           PropertyManager::Load<bool>(dependency.dependancyPropertyKey) == dependency.boolOperationCondition;
}

// Finds the number to add or multiply by. A property of type T gives its own value, a bool gives
// the argument while it is switched on, and anything else gives none: a FLOAT property is no
// operand for an INT one.
template <class T>
std::optional<T> OperandOf(const BrimHoltProperty& definition) {
    const PropertyDependency& dependency = definition.valuePropertyDependency;
    // Load applies the other property's own dependency too, so chains resolve step by step and
    // must not lead back to their start.
    if (PropertyManager::GetPropertyTypeEnum(dependency.dependancyPropertyKey) == TypeOf(T()))
        return PropertyManager::Load<T>(dependency.dependancyPropertyKey);
    if (!IsSwitchedOn(dependency)) return std::nullopt;

    bool adds = dependency.dependencyOperation == DependencyOperation::ADD;
    auto complain = [&](const char* wanted) {
        Log::InfoFormat("Operation argument for prop. with key:{0}expected to be {1}", definition.id, wanted);
    };
    if constexpr (std::same_as<T, int>) {
        std::optional<int> argument = ParseInt(dependency.operationArgument);
        if (!argument) complain(adds ? " int  " : "int ");
        return argument;
    } else {
        std::optional<float> argument = ParseFloat(dependency.operationArgument);
        if (!argument && !adds) complain("float int multiply operation: ");
        return argument;
    }
}

} // namespace

void PropertyManager::Initialize() {
    if (const Ref<PropertiesConfigNode>& configured = BrimHoltProperties::Config()) {
        // The lambda keeps its own reference to the node, since it runs again after this block has
        // ended.
        auto define = [configured] { SetProperties(configured->items); };
        define();
        subscriptions.push_back(configured->UpdatedExternally.Add(define));
    }

    // Takes any arguments, so one lambda serves the direct call and both events below.
    auto followScenario = [this](const auto&...) { scenarioPrefix = MiscConfigNode::GetScenarioPrefix(); };
    followScenario();
    settings = MiscConfigNode::Config();
    subscriptions.push_back(settings->UpdatedExternally.Add(followScenario));
    // The prefix depends on the stored scenario id as well as on the settings, so a change of
    // either renews it.
    if (auto scenarioId = MiscConfigNode::StoredScenarioId())
        subscriptions.push_back(scenarioId->ValueChanged.Add(followScenario));
    subscriptions.push_back(
        Nembrio::Networking::PlayerConnectedEvent.Add({this, &PropertyManager::HandlePlayerConnected}));
    subscriptions.push_back(
        Nembrio::Networking::PlayerDisconnectedEvent.Add({this, &PropertyManager::HandlePlayerDisconnected}));
    subscriptions.push_back(
        Nembrio::Networking::DisconnectedEvent.Add({this, [this](const std::string&) { HandleLeftRoom(); }}));
}

void PropertyManager::Deinitialize() {
    // The handlers use this object, so they go when the service ends.
    subscriptions.clear();
}

PropertyManager::Definitions PropertyManager::Properties() {
    Definitions definitions;
    for (const auto& [id, definition] : Current().properties) definitions.push_back(definition);
    return definitions;
}

void PropertyManager::SetProperties(const Definitions& definitions) {
    // The list is replaced as a whole, so a key that is no longer defined becomes a free one.
    // Plain pointers from Find don't outlast this.
    Current().properties.Clear();
    for (const Ref<BrimHoltProperty>& definition : definitions) {
        // Skips empty entries and ids that are already taken, so a duplicate's default isn't
        // stored either.
        if (!definition || !Current().properties.Add(definition->id, definition)) continue;
        // Called for its effect: a new key gets its default now. LoadStored offers only zero
        // later, so without this step an INT with the default "5" would first read as 0.
        if (definition->dataType != PropertyType::NONE) ReadStored(definition->id, definition->Default());
    }
}

const BrimHoltProperty* PropertyManager::Find(std::string_view key) {
    const Ref<BrimHoltProperty>* found = Current().properties.Find(key);
    return found ? found->Get() : nullptr;
}

std::string_view PropertyManager::FreeKey(std::string_view key) {
    // The result points into this one buffer, so a caller has to copy it before anything else may
    // ask for a free key.
    static std::string joined; // keeps its room, so that a read allocates nothing
    return joined.assign(Current().scenarioPrefix).append(key);
}

Ref<BrimHoltProperty> PropertyManager::GetBrimHoltProperty(std::string_view key) {
    const Ref<BrimHoltProperty>* found = Current().properties.Find(key);
    return found ? *found : nullptr;
}

PropertyType PropertyManager::GetPropertyTypeEnum(std::string_view key) {
    const BrimHoltProperty* definition = Find(key);
    return definition ? definition->dataType : PropertyType::NONE;
}

PropertyType PropertyManager::GetPropertyType(std::string_view key) {
    const BrimHoltProperty* definition = Find(key);
    // Goes through the zero value to answer the type that a read yields, where GetPropertyTypeEnum
    // answers the definition's own, NONE included.
    return definition ? TypeOf(ZeroOf(definition->dataType)) : TypeOfStored(FreeKey(key));
}

std::string PropertyManager::GetDirectKey(std::string_view key) {
    // A defined key is stored as it is and so is shared by all scenarios; with a prefix "a_" the
    // free key "stars" becomes "a_stars".
    return std::string(Find(key) ? key : FreeKey(key));
}

PropertyValue PropertyManager::LoadStored(std::string_view key, const BrimHoltProperty* definition,
                                          PropertyType forceType) {
    // The view stays good to the end, as nothing below calls FreeKey again.
    std::string_view storageKey = definition ? key : FreeKey(key);
    PropertyType type = definition ? definition->dataType : TypeOfStored(storageKey);
    // The caller's type counts only when neither the definition nor the store gives one.
    if (type == PropertyType::NONE) type = forceType;
    // ReadStored would create the key and thereby fix its type, so it is passed by while the type
    // is unknown.
    return type == PropertyType::NONE ? ZeroOf(type) : ReadStored(storageKey, ZeroOf(type));
}

PropertyValue PropertyManager::Load(std::string_view key, PropertyType forceType) {
    const BrimHoltProperty* definition = Find(key);
    PropertyValue value = LoadStored(key, definition, forceType);
    // The value holds one type, so at most one of these two lines acts. Only the answer changes;
    // the stored number stays as it was.
    if (int* number = std::get_if<int>(&value)) *number = ApplyDependency(definition, *number);
    if (float* number = std::get_if<float>(&value)) *number = ApplyDependency(definition, *number);
    return value;
}

void PropertyManager::Save(std::string_view key, const PropertyValue& value, PropertyType forceType,
                           bool forceMulti) {
    // A defined key has its type from the definition, so forceType plays no part for it.
    if (const BrimHoltProperty* definition = Find(key))
        return WriteConfigProperty(*definition, value, forceMulti);

    // An own copy, because a read of a free key during the write would overwrite FreeKey's buffer.
    std::string storageKey = GetDirectKey(key);
    PropertyType type = TypeOfStored(storageKey);
    if (type == PropertyType::NONE) type = forceType;
    // With no type from the store or the caller, the value's own type is accepted and becomes the
    // key's. A float for a key that holds an int is logged and not written.
    if (type != PropertyType::NONE && type != TypeOf(value)) return ReportWrongType(key, type, TypeOf(value));
    WriteStored(storageKey, value);
}

void PropertyManager::WriteConfigProperty(const BrimHoltProperty& property, const PropertyValue& value,
                                          bool forceMulti) {
    if (property.dataType == PropertyType::NONE) return;
    if (property.dataType != TypeOf(value))
        return ReportWrongType(property.id, property.dataType, TypeOf(value));
    // Stored first, so a value that the room is shown has already passed the type check and gone
    // to the store.
    WriteStored(property.id, value);
    if (forceMulti || property.isMultiplayer) ShowToRoom(property.id, value);
}

int PropertyManager::ChangeIntValueBy(std::string_view key, int amount) {
    // Starts from the stored number, not from Load, or the dependency would be saved into it. With
    // 10 stored and a doubling dependency, adding 5 stores 15 and answers 30; starting from Load's
    // 20 would store 25.
    int stored = Take<int>(key, LoadStored(key, Find(key), PropertyType::INT));
    // The sum is made as a double, which holds the sum of two ints exactly, so it can't overflow
    // before ToInt.
    Save(key, ToInt(double(stored) + amount));
    return Load<int>(key);
}

float PropertyManager::ChangeFloatValueBy(std::string_view key, float amount, bool forceMulti) {
    // Leaves the dependency out, as ChangeIntValueBy does; only the final Load applies it.
    float stored = Take<float>(key, LoadStored(key, Find(key), PropertyType::FLOAT));
    Save(key, stored + amount, PropertyType::FLOAT, forceMulti);
    return Load<float>(key);
}

void PropertyManager::ReportWrongType(std::string_view key, PropertyType has, PropertyType wanted) {
    Log::ErrorFormat("The player property '{0}' is of type {1}, not {2}", key, Value::Of(has).ToText(),
                     Value::Of(wanted).ToText());
}

// Changes a number by the definition's value dependency. With the operation MULTIPLY, the argument
// "3" and a bool that counts when true, 10 reads as 30 while the bool is true and as 10 otherwise.
template <class T>
T PropertyManager::ApplyDependency(const BrimHoltProperty* definition, T value) {
    if (!definition || !definition->valuePropertyDependency.IsAvailable()) return value;
    DependencyOperation operation = definition->valuePropertyDependency.dependencyOperation;
    // The other two operations do nothing to a number here; SWITCH_SUFFIX is used in
    // GetPropertySuffix.
    if (operation != DependencyOperation::ADD && operation != DependencyOperation::MULTIPLY) return value;
    std::optional<T> operand = OperandOf<T>(*definition);
    if (!operand) return value;
    double result =
        operation == DependencyOperation::ADD ? double(value) + *operand : double(value) * *operand;
    // Converting a double outside the range to int is undefined, so ints are clamped first:
    // 2000000000 plus 2000000000 gives 2147483647.
    return std::same_as<T, int> ? T(std::clamp<double>(result, INT32_MIN, INT32_MAX)) : T(result);
}

int PropertyManager::ApplyIntValueDependency(std::string_view key, int value) {
    // Works on the caller's number; the value stored under the key is neither read nor changed.
    return ApplyDependency(Find(key), value);
}

float PropertyManager::ApplyFloatValueDependency(std::string_view key, float value) {
    return ApplyDependency(Find(key), value);
}

std::string PropertyManager::GetPropertyDisplayName(std::string_view key) {
    const BrimHoltProperty* definition = Find(key);
    if (!definition) return "";
    const std::string& name = definition->displayName;
    // Cuts at the first mark, while GetPropertySuffix cuts at the last: "Run#A#km" has the name
    // "Run" and the suffix "km". Without a mark the whole text is the name.
    return name.empty() ? definition->id : name.substr(0, name.find('#'));
}

std::string PropertyManager::GetPropertyLocaleKey(std::string_view key) {
    const BrimHoltProperty* definition = Find(key);
    return definition ? definition->localeKey : "";
}

std::string PropertyManager::GetPropertySuffix(std::string_view key) {
    const BrimHoltProperty* definition = Find(key);
    if (!definition) return "";
    const PropertyDependency& dependency = definition->displayPropertyDependency;
    // The argument replaces the suffix only while the bool is switched on; in every other case the
    // one in the display name is used.
    if (dependency.dependencyOperation == DependencyOperation::SWITCH_SUFFIX &&
        !dependency.operationArgument.empty() && IsSwitchedOn(dependency))
        return dependency.operationArgument;
    std::size_t mark = definition->displayName.rfind('#');
    return mark == std::string::npos ? "" : definition->displayName.substr(mark + 1);
}

} // namespace Lotmark
