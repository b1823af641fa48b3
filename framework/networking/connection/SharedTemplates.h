#pragma once

#include <map>
#include <string>

namespace Nembrio::Networking::VeltranCore {

enum class ObjectSort { Player, Scene };

using SharedTemplates = std::map<std::string, ObjectSort, std::less<>>;

// The templates that are created at another player's request, from content/Online/templates.json:
//     {"Cars/hatchRemote": {"sort": "player"}, "Crates/Drop": {"sort": "scene"}}
// A faulty entry is logged and left out.
SharedTemplates LoadSharedTemplates();

// Whether its entry has "claimable": true, so that any player may have the master destroy such an object.
bool IsClaimable(std::string_view templatePath);

} // namespace Nembrio::Networking::VeltranCore
