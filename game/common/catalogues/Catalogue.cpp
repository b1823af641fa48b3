/*
 * Reads a configuration node as the given class, checking for the key first, so that a catalogue
 * without configuration gets null and starts empty.
 */
#include "game/common/catalogues/Catalogue.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

Ref<Described> ReadCatalogueNode(const Class& type, std::string_view key) {
    if (Core::Config()->ContainsPropertyTreeKey(key))
        return Core::Config()->GetDeserializedPropertyTree(type, key);
    Nembrio::Log::Info("Deserialization error");
    return nullptr;
}

} // namespace Lotmark
