/*
 * Finds classes by name in the Registry, even when the name is an earlier one, and lists the
 * classes that derive from another. A lookup first strips version, culture and key parts, then
 * tries the text as it stands; only on a miss does Resolve take it apart with TypeName and go on
 * by kind: array, generic or plain. Arrays and generics send their inner names through Resolve
 * again, so an earlier name is found at each depth. Listings filter the Registry's classes, and
 * the one without options is kept in a cache under a mutex.
 */
#include "framework/core/utilities/ReflectionUtility.h"

#include "engine/base/Text.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"

#include <mutex>
#include <unordered_map>

namespace Nembrio::Utility {

using namespace engine;

namespace {

// The parts of a class's name as it is stored: "Ns.Name`2[[...],[...]][], Module".
struct TypeName {
    std::string_view name;    // "Ns.Name"
    std::string_view generic; // "`2[[...],[...]]"
    bool isArray = false;
    std::string_view module;

    // The parts are views into text, which must outlive this object.
    explicit TypeName(std::string_view text) {
        std::size_t comma = text.rfind(',');
        std::size_t bracket = text.rfind(']');
        // A comma before the last bracket belongs to a generic argument: "Ns.Name`1[[Ns.Other,
        // Module]]" has no module of its own, while "Ns.Name[], Module" has.
        if (comma != text.npos && (bracket == text.npos || comma > bracket)) {
            module = Trim(text.substr(comma + 1));
            text = TrimEnd(text.substr(0, comma));
        }
        // Takes off one pair only: "Ns.Name[][]" leaves "Ns.Name[]", whose own pair goes when
        // Resolve is called for the element.
        isArray = text.ends_with("[]");
        if (isArray) text.remove_suffix(2);
        name = text.substr(0, text.find('`'));
        generic = text.substr(name.size());
    }

    std::string WithModule(std::string text) const {
        return module.empty() ? text : text.append(", ").append(module);
    }
};

// What stands in the inner brackets of "`2[[...],[...]]"; empty when they don't fit together.
std::vector<std::string_view> ParseGenericArguments(std::string_view text) {
    std::vector<std::string_view> arguments;
    std::size_t start = 0;
    int depth = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Only depth 2 opens or closes an argument, so deeper brackets stay inside it:
        // "`1[[Ns.Other, Module]]" gives "Ns.Other, Module", and "`1[Ns.Other]" gives nothing.
        if (text[i] == '[' && ++depth == 2) start = i + 1;
        if (text[i] == ']' && depth-- == 2) arguments.push_back(text.substr(start, i - start));
        if (depth < 0) return {};
    }
    return depth == 0 ? arguments : std::vector<std::string_view>();
}

const Class* Resolve(const std::string& text);

// Earlier names of a class may have been declared with or without a module.
const Class* FindFormer(const TypeName& type, const std::string& name) {
    if (const Class* found = Registry::Find(type.WithModule(name))) return found;
    const Class* found = Registry::Find(name);
    // When a module is asked for, a class that bears this very name today was just not found in
    // that module, so it is another class and no match. A hit by an earlier name counts.
    bool isPresentName = found && found->Name() == name;
    return isPresentName && !type.module.empty() ? nullptr : found;
}

const Class* ResolveGeneric(const TypeName& type) {
    std::vector<std::string_view> arguments = ParseGenericArguments(type.generic);
    if (arguments.empty()) {
        Log::ErrorFormat(
            "Invalid generic arguments format for type '{0}'. Passed arguments string was: '{1}'", type.name,
            type.generic);
        return nullptr;
    }
    std::vector<std::string> names;
    for (std::string_view argument : arguments) {
        const Class* resolved = Resolve(std::string(argument));
        if (!resolved) {
            Log::ErrorFormat("Unknown type '{0}' while resolving generic type.", argument);
            return nullptr;
        }
        // Present names go in here, so a generic whose argument was renamed is looked up under the
        // name it has now.
        names.push_back("[" + resolved->StoredName() + "]");
    }
    return FindFormer(type, Format("{0}`{1}[{2}]", type.name, names.size(), Join(names, ",")));
}

const Class* Resolve(const std::string& text) {
    if (const Class* found = Registry::Find(text)) return found;
    TypeName type(text);
    if (type.isArray) {
        // The element is resolved first, so an array of a renamed class is looked up by the
        // element's present name.
        const Class* element = Resolve(type.WithModule(std::string(type.name).append(type.generic)));
        return element ? Registry::Find(element->Name() + "[]") : nullptr;
    }
    if (type.generic.empty()) return FindFormer(type, std::string(type.name));
    if (!type.module.empty()) return ResolveGeneric(type);
    Exceptions::Throw(
        std::invalid_argument(Format("Invalid type name exception for type '{0}'. Generic types "
                                     "names are required to have assembly name specified",
                                     text)));
    return nullptr;
}

bool IsListed(const Class& type, const Class& baseType, const ReflectionUtility::Listing& listing) {
    if (type.IsAbstract() && !listing.includeAbstract) return false;
    // Interfaces are abstract too, so they need both flags; includeInterfaces alone lists none.
    if (type.IsInterface() && !listing.includeInterfaces) return false;
    if (&type == &baseType && !listing.includeBaseType) return false;
    if (!listing.module.empty() && type.Module() != listing.module) return false;
    return type.DerivesFrom(baseType) &&
           std::ranges::none_of(listing.excludingDerivingFrom,
                                [&](const Class* excluded) { return type.DerivesFrom(*excluded); });
}

} // namespace

const Class* ReflectionUtility::GetTypeIncludingFormerNames(std::string_view name) {
    std::string stripped = StripAssemblyFullyQualifiedTypeName(name);
    return stripped.empty() ? nullptr : Resolve(stripped);
}

void ReflectionUtility::AddFormerTypeName(const Class& type, std::string_view previousName) {
    const Class* known = Registry::Find(previousName);
    if (known && known != &type) {
        throw std::invalid_argument(Format("{0} can't be an earlier name of {1}, it belongs to {2}",
                                           previousName, type.Name(), known->Name()));
    }
    Registry::AddFormerName(previousName, type);
}

std::string ReflectionUtility::StripAssemblyFullyQualifiedTypeName(std::string_view name) {
    std::string stripped(name);
    for (std::string_view part : {", Version=", ", Culture=", ", PublicKeyToken="}) {
        for (std::size_t at; (at = stripped.find(part)) != stripped.npos;) {
            std::size_t end = stripped.find_first_of(",]", at + part.size());
            stripped.erase(at, std::min(end, stripped.size()) - at);
        }
    }
    return stripped;
}

std::vector<const Class*> ReflectionUtility::GetInheritingTypes(const Class& baseType,
                                                                const Listing& listing) {
    std::vector<const Class*> found;
    std::ranges::copy_if(Registry::Classes(), std::back_inserter(found),
                         [&](const Class* type) { return IsListed(*type, baseType, listing); });
    return found;
}

const std::vector<const Class*>& ReflectionUtility::GetInheritingTypes(const Class& baseType) {
    // Allocated and not freed, so both still exist while other statics are destroyed at exit.
    static auto& lock = *new std::mutex;
    static auto& known = *new std::unordered_map<const Class*, std::vector<const Class*>>;
    std::lock_guard guard(lock);
    // References into an unordered_map survive later insertions, and entries are not removed here,
    // so the returned list stays valid after the lock is gone. It is filled once; classes
    // registered later are not in it.
    auto [entry, isNew] = known.try_emplace(&baseType);
    if (isNew) entry->second = GetInheritingTypes(baseType, {});
    return entry->second;
}

} // namespace Nembrio::Utility
