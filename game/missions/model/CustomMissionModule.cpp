/*
 * Fetches three integer properties from the data service by key, and callers read or raise a count
 * through the property they get. The third key lacks the ending "Property" that the others have; a
 * changed key would name another property.
 */
#include "game/missions/model/CustomMissionModule.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Lotmark {

using namespace engine;

Ref<Nembrio::SmartProperty<int>> CustomMissionModule::CareerMissionsFinishedCount() {
    return Core::Data()->GetProperty<int>("CareerMissionsFinishedCountProperty");
}

Ref<Nembrio::SmartProperty<int>> CustomMissionModule::QuickJobsFinishedCount() {
    return Core::Data()->GetProperty<int>("QuickJobsFinishedCountProperty");
}

Ref<Nembrio::SmartProperty<int>> CustomMissionModule::MultiplayerMissionsFinishedCount() {
    return Core::Data()->GetProperty<int>("MultiplayerMissionsFinishedCount");
}

} // namespace Lotmark
