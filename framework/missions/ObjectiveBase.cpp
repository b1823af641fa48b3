/*
 * Describes an objective's identifier to reflection and falls back on the class name, so two
 * unnamed objectives of one class share an identifier.
 */
#include "framework/missions/ObjectiveBase.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(ObjectiveBase) {
    c.Base<Described>().FIELD(identifier);
}

std::string ObjectiveBase::Identifier() const {
    return identifier.empty() ? std::string(GetClass().ShortName()) : identifier;
}

} // namespace Nembrio::Missions
