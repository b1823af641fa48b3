/*
 * Builds a component's save key and the texts that name it in the log, using the mission it is
 * attached to.
 */
#include "framework/missions/IMissionComponent.h"

#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(IMissionComponent) {
    c.Base<Identified>();
}

std::string IMissionComponent::GetPropertyKey() const {
    // Component "Rewards" of mission "M1" gets "MissionM1ComponentRewards", so equal identifiers
    // in two missions do not clash.
    if (parentMission) return parentMission->GetPropertyKey() + "Component" + Identifier();
    Exceptions::Throw(std::logic_error(
        Format("{0} require parent mission in order to save the data.", GetClass().ShortName())));
    return "";
}

std::string IMissionComponent::Title(const char* kind) const {
    std::string title = Format("{0} \"{1}\" ({2})", kind, Identifier(), GetClass().ShortName());
    // A component can be checked before it has a mission; its title then leaves the owner out.
    return parentMission ? Format("{0} of \"{1}\"", title, parentMission->Identifier()) : title;
}

void IMissionComponent::LogCount(const char* verb, std::size_t count, const char* noun) const {
    if (parentMission)
        Log::InfoFormat("Mission \"{0}\" {1} {2} {3}(s).", parentMission->Identifier(), verb, count, noun);
}

} // namespace Nembrio::Missions
