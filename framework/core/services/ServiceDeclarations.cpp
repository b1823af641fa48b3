/*
 * Turns an entry given as a class or by name into either form; a name is looked up again at each
 * call.
 */
#include "framework/core/services/ServiceDeclarations.h"

#include "framework/core/utilities/ReflectionUtility.h"

namespace Nembrio {

using namespace engine;

const Class* ServiceList::Entry::Type() const {
    return type ? type : Utility::ReflectionUtility::GetTypeIncludingFormerNames(name);
}

std::string ServiceList::Entry::Name() const {
    return type ? type->Name() : name;
}

} // namespace Nembrio
