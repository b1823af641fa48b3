/*
 * Does the work behind the run-time descriptions: it handles values through stored function
 * pointers, reaches fields by their offset and finds fields, methods and enumeration members.
 * Searches go through the lists in order and return a pointer into them, or null when nothing
 * fits.
 */
#include "engine/reflect/Class.h"

#include "engine/base/Text.h"
#include "engine/reflect/Value.h"

#include <cstring>

namespace engine {

void ValueOperations::Copy(void* place, const void* from) const {
    if (copy) {
        copy(place, from);
    } else {
        std::memcpy(place, from, size);
    }
}

void ValueOperations::Assign(void* to, const void* from) const noexcept {
    // Without this check a value assigned to itself would be destroyed before it is copied.
    if (to == from) return;
    Destroy(to);
    Copy(to, from);
}

void ValueOperations::Destroy(void* value) const {
    if (destroy) destroy(value);
}

Class::~Class() = default;

Value Field::Read(const void* data) const {
    return Value(*type, At(data));
}

bool Field::Write(void* data, const Value& value) const {
    if (isReadOnly) return false;
    return Place{type, At(data)}.Assign(value);
}

bool Field::IsCalled(std::string_view wanted) const {
    return name == wanted || std::find(formerNames.begin(), formerNames.end(), wanted) != formerNames.end();
}

// Dots inside the brackets of a generic name do not count, so the search stops at the first one:
// "A.List[B.C]" gives "List[B.C]".
std::string_view Class::ShortName() const {
    std::string_view full = Name();
    std::size_t end = full.find('[');
    std::size_t start = full.substr(0, end).find_last_of("./");
    return start == full.npos ? full : full.substr(start + 1);
}

std::string Class::StoredName() const {
    return Name() + ", " + module;
}

bool Class::DerivesFrom(const Class& base) const {
    return this == &base || std::find(ancestors.begin(), ancestors.end(), &base) != ancestors.end();
}

const Field* Class::FindField(std::string_view wanted) const {
    for (const Field& field : fields) {
        if (field.name == wanted) return &field;
    }
    // Former names come in a second pass, so a field's present name wins over an old name of a
    // field before it.
    for (const Field& field : fields) {
        if (field.IsCalled(wanted)) return &field;
    }
    return nullptr;
}

const Method* Class::FindMethod(std::string_view wanted, std::span<const Class* const> parameters) const {
    for (const Method& method : methods) {
        if (method.name == wanted && std::ranges::equal(method.parameters, parameters)) return &method;
    }
    return nullptr;
}

// With ignoreCase the first match wins, even if a later member has the exact spelling.
const EnumerationMember* Class::FindMember(std::string_view wanted, bool ignoreCase) const {
    for (const EnumerationMember& member : members) {
        if (member.name == wanted || (ignoreCase && EqualsIgnoringCase(member.name, wanted))) return &member;
    }
    return nullptr;
}

// When several members share a value, the first one is found.
const EnumerationMember* Class::FindMember(std::int32_t value) const {
    for (const EnumerationMember& member : members) {
        if (member.value == value) return &member;
    }
    return nullptr;
}

} // namespace engine
