/*
 * Works on values whose class is known only at run time, through the operations, container
 * functions and fields of their Class. Equality and hash descend into items and fields until a
 * class brings its own operation. Place is a class with an address and owns nothing, so it lasts
 * only as long as the memory it points into. Value owns one value, in its own buffer or on the
 * heap, and reads text through a Place on itself.
 */
#include "engine/reflect/Value.h"

#include "engine/base/Check.h"
#include "engine/base/Number.h"
#include "engine/reflect/Generic.h"

#include <cstdlib>

namespace engine {

namespace {

// Several names may stand together, separated by commas: flags.
std::optional<std::int32_t> ParseEnumeration(const Class& type, std::string_view text) {
    std::int32_t number = 0;
    while (true) {
        std::size_t end = text.find(',');
        std::string_view part = text.substr(0, end);
        while (part.starts_with(' ')) part.remove_prefix(1);
        while (part.ends_with(' ')) part.remove_suffix(1);
        // A name is tried before a number, and the parts are joined by or: two names with the
        // values 1 and 4 give 5. One unreadable part refuses the whole text.
        if (const EnumerationMember* member = type.FindMember(part, true)) {
            number |= member->value;
        } else if (auto value = ParseInt(part)) {
            number |= *value;
        } else {
            return std::nullopt;
        }
        if (end == text.npos) return number;
        text.remove_prefix(end + 1);
    }
}

std::string TextOfEnumeration(const Class& type, std::int32_t number) {
    if (const EnumerationMember* member = type.FindMember(number)) return member->name;
    return ToText(number);
}

} // namespace

std::int32_t ReadEnumeration(const Class& type, const void* value) {
    // The signed types keep the sign while widening, so a byte of 0xFF reads as -1.
    switch (type.Values().size) {
    case 1: return *static_cast<const std::int8_t*>(value);
    case 2: return *static_cast<const std::int16_t*>(value);
    default: return *static_cast<const std::int32_t*>(value);
    }
}

void WriteEnumeration(const Class& type, void* value, std::int32_t number) {
    // Copies the first bytes of the number, its low ones on a little-endian processor: 300 stored
    // in one byte reads back as 44.
    std::memcpy(value, &number, type.Values().size);
}

bool EqualValues(const Class& type, const void* a, const void* b) {
    if (type.Values().equal) return type.Values().equal(a, b);
    if (const auto& container = type.Container(); container.visit) {
        if (container.size(a) != container.size(b)) return false;
        // Entries are looked up by key, since equal maps may differ in their order. The sizes
        // already match, so finding each entry of a in b is enough.
        bool same = true;
        container.visit(const_cast<void*>(a), [&](const void* key, void* value) {
            void* other = container.find(const_cast<void*>(b), key);
            same = same && other && EqualValues(*type.Element(), value, other);
        });
        return same;
    } else if (container.size) {
        std::size_t size = container.size(a);
        if (container.size(b) != size) return false;
        for (std::size_t i = 0; i < size; ++i) {
            if (!EqualValues(*type.Element(), container.at(const_cast<void*>(a), i),
                             container.at(const_cast<void*>(b), i))) {
                return false;
            }
        }
        return true;
    }
    return std::ranges::all_of(type.Fields(), [&](const Field& field) {
        return EqualValues(*field.type, field.At(a), field.At(b));
    });
}

std::size_t HashValue(const Class& type, const void* value) {
    if (type.Values().hash) return type.Values().hash(value);
    std::size_t hash = 0;
    if (const auto& container = type.Container(); container.visit) {
        return container.size(value); // equal maps may differ in their order
    } else if (container.size) {
        for (std::size_t i = 0; i < container.size(value); ++i) {
            // Order counts: items with the hashes 2 and 3 give 65, swapped they give 95.
            hash = hash * 31 + HashValue(*type.Element(), container.at(const_cast<void*>(value), i));
        }
        return hash;
    }
    for (const Field& field : type.Fields()) hash = hash * 31 + HashValue(*field.type, field.At(value));
    return hash;
}

std::string TextOfValue(const Class& type, const void* value) {
    if (type.Values().toText) return type.Values().toText(value);
    if (type.IsEnumeration()) return TextOfEnumeration(type, ReadEnumeration(type, value));
    if (type.Pointer().get) {
        Described* object = type.Pointer().get(value);
        return object ? object->GetClass().Name() : "";
    }
    return type.Name();
}

Place Place::Inside() const {
    // Goes one step per call. An optional answers as a container of no or one item; a reference
    // leads to the object under its run-time class.
    if (!data) return {};
    if (type->GetKind() == Kind::Optional) {
        return type->Container().size(data) ? Place{type->Element(), type->Container().at(data, 0)} : Place{};
    }
    if (!type->Pointer().get) return *this;
    Described* object = type->Pointer().get(data);
    return object ? Place{&object->GetClass(), object->Data()} : Place{};
}

Place Place::Member(std::string_view field) const {
    const Field* found = data ? type->FindField(field) : nullptr;
    return found ? Place{found->type, found->At(data)} : Place{};
}

Place Place::Item(std::size_t index, bool grow) const {
    if (!data || type->GetKind() == Kind::Map || !type->Container().at) return {};
    if (index >= type->Container().size(data)) {
        if (!grow || !type->Container().resize) return {};
        // Index 5 in a list of 3 resizes it to 6, so the items before it are new as well.
        type->Container().resize(data, index + 1);
    }
    return {type->Element(), type->Container().at(data, index)};
}

Place Place::Entry(std::string_view key, bool add) const {
    if (!data || type->GetKind() != Kind::Map) return {};
    Value typedKey = Value::FromText(*type->Key(), key);
    if (!typedKey) return {};
    const ContainerOperations& map = type->Container();
    return {type->Element(), add ? map.insert(data, typedKey.Data()) : map.find(data, typedKey.Data())};
}

std::size_t Place::Size() const {
    return data && type->Container().size ? type->Container().size(data) : 0;
}

bool Place::Assign(const Value& value) const {
    if (!data) return false;
    // References are handed over as objects, so the two classes may differ, and set reports the
    // outcome. Other values need the very same Class, compared by address.
    if (type->Pointer().set && value.GetClass() && value.GetClass()->Pointer().get) {
        return type->Pointer().set(data, value.GetClass()->Pointer().get(value.Data()));
    }
    if (value.GetClass() != type) return false;
    type->Values().Assign(data, value.Data());
    return true;
}

bool Place::AssignText(std::string_view text) const {
    if (!data) return false;
    if (type->Values().fromText) return type->Values().fromText(text, data);
    if (type->IsEnumeration()) {
        std::optional<std::int32_t> number = ParseEnumeration(*type, text);
        if (number) WriteEnumeration(*type, data, *number);
        return number.has_value();
    }
    if (type->GetKind() == Kind::Optional) {
        // The inner text is read before insert fills the optional, so an unreadable text leaves it
        // as it was.
        Value inner = Value::FromText(*type->Element(), text);
        return inner && Place{type->Element(), type->Container().insert(data, nullptr)}.Assign(inner);
    }
    return false;
}

Value::Value(const Class& type, const void* from) : type(&type) {
    const ValueOperations& operations = type.Values();
    Check(operations.size > 0, "a value of a class that is no value");
    // Up to 32 bytes live in the buffer inside this object. For larger ones aligned_alloc wants a
    // size that is a multiple of the alignment, as the sizeof of a C++ type is.
    data =
        operations.size <= sizeof small ? small : std::aligned_alloc(operations.alignment, operations.size);
    if (from) {
        operations.Copy(data, from);
    } else {
        operations.construct(data);
    }
}

namespace {

// Shares a value whose C++ type is unknown here.
class SharedAnyValue final : public Described {
public:
    explicit SharedAnyValue(const Class& type) : value(type) {}
    const Class& GetClass() const override { return *value.GetClass(); }
    void* Data() override { return value.Data(); }

private:
    Value value;
};

} // namespace

Ref<Described> Value::Share(const Class& type) {
    return Make<SharedAnyValue>(type);
}

Value& Value::operator=(const Value& other) {
    if (this == &other) return *this;
    Clear();
    // Clear has left nothing to destroy, so the object is built anew in place. The copy
    // constructor would not do here, as it calls this operator.
    if (other.type) new (this) Value(*other.type, other.data);
    return *this;
}

Value& Value::operator=(Value&& other) noexcept {
    if (this == &other) return *this;
    // A small value lies inside other and its buffer cannot be handed over, so it is copied and
    // other keeps it. A value on the heap changes hands by its pointer and leaves other empty.
    if (other.type && other.IsSmall()) return *this = std::as_const(other);
    Clear();
    type = std::exchange(other.type, nullptr);
    data = std::exchange(other.data, nullptr);
    return *this;
}

Value Value::FromText(const Class& type, std::string_view text) {
    Value value(type);
    return value.AsPlace().AssignText(text) ? value : Value();
}

void Value::Clear() {
    if (!type) return;
    type->Values().Destroy(data);
    // IsSmall compares data with the buffer, so it must be asked before data is reset.
    if (!IsSmall()) std::free(data);
    type = nullptr;
    data = nullptr;
}

bool Value::operator==(const Value& other) const {
    // Values of different classes are never equal, even an int 1 and a float 1; two empty ones
    // are.
    return type == other.type && (!type || EqualValues(*type, data, other.data));
}

std::size_t Value::Hash() const {
    return type ? HashValue(*type, data) : 0;
}

std::string Value::ToText() const {
    return type ? TextOfValue(*type, data) : "";
}

void Value::ThrowWrongClass(const Class& wanted) const {
    throw CheckFailed("a value of " + (type ? type->Name() : "no class") + " where " + wanted.Name() +
                      " is wanted");
}

} // namespace engine
