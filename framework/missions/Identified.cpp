/*
 * Settles the identifier of each part of a mission and checks lists of parts for duplicates and
 * faults.
 */
#include "framework/missions/Identified.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(Identified) {
    c.Base<Described>().FIELD(identifier);
}

const std::string& Identified::Identifier() const {
    // Stored on first use, which is why the field is mutable and a reference can be returned.
    if (identifier.empty()) identifier = GetClass().ShortName();
    return identifier;
}

bool AreValid(std::string_view owner, const std::vector<const Identified*>& parts) {
    std::map<std::string_view, int> counts;
    bool areUnique = true;
    for (const Identified* part : parts) {
        // Comparing with 2 reports each identifier once: for three parts called A the count goes
        // 1, 2, 3, and only the second logs.
        if (!part || ++counts[part->Identifier()] != 2) continue;
        Log::ErrorFormat("{0} has the identifier \"{1}\" more than once.", owner, part->Identifier());
        areUnique = false;
    }
    // Null parts, skipped above, make the list invalid here. After a duplicate the parts' own
    // IsValid is not called.
    return areUnique &&
           std::ranges::all_of(parts, [](const Identified* part) { return part && part->IsValid(); });
}

} // namespace Nembrio::Missions
