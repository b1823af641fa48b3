// The modules under whose names classes are stored. The first part of a class's namespace decides; folders
// count for classes without such a part.

#include "engine/reflect/Registry.h"

namespace {

using engine::Registry;

[[maybe_unused]] const bool areKnown =
    Registry::AddModule("", "Nembrio", "Nembrio") && Registry::AddModule("", "Core", "Nembrio") &&
    Registry::AddModule("", "OlvexStore", "OlvexStore") && Registry::AddModule("", "Kordyn", "Kordyn") &&
    Registry::AddModule("", "PM", "PM") && Registry::AddModule("", "Lotmark", "Lotmark") &&
    Registry::AddModule("pluginmanager", "", "PM") && Registry::AddModule("game", "", "Lotmark") &&
    Registry::AddModule("tools/debug", "", "Lotmark") && Registry::AddModule("app", "", "Lotmark");

} // namespace
