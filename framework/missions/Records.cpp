/*
 * Looks up the stored property behind a record and logs records and properties of the wrong type.
 */
#include "framework/missions/Records.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/missions/MissionsSystemService.h"

namespace Nembrio::Missions {

using namespace engine;

void LogUnsupportedRecord(const char* kind, const Described& record, const Described& holder) {
    Log::ErrorFormat("Given {0} data \"{1}\" is not supported by {0} \"{2}\".", kind,
                     record.GetClass().Name(), holder.GetClass().Name());
}

Ref<ISmartProperty> MissionProperty(const std::string& key, const Class& valueType) {
    // Asked anew on each call, so the service that names the container has to be running.
    std::string container = Core::GetService<MissionsSystemModule>()->DataContainerKey();
    Ref<ISmartProperty> property =
        Core::Data()->GetProperty(key, valueType, engine::Value(valueType), container);
    // The class has to be the very same; a derived one doesn't count. On none, SavedRecord makes a
    // property of its own, so play goes on but isn't saved.
    if (!property || &property->ValueClass() == &valueType) return property;
    Log::ErrorFormat("\"{0}\" holds a {1}; what happens to it is not saved.", key,
                     property->ValueClass().Name());
    return nullptr;
}

} // namespace Nembrio::Missions
