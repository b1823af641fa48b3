#include "framework/missions/ObjectiveBase.h"

namespace Nembrio::Missions {

DESCRIBE(ObjectiveBase) {
    c.Base<engine::Described>().FIELD(identifier);
}

std::string ObjectiveBase::Identifier() const {
    return identifier.empty() ? std::string(GetClass().ShortName()) : identifier;
}

} // namespace Nembrio::Missions
