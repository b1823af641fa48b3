#include "pluginmanager/services/PMAdTracker.h"

namespace PM {

using namespace engine;

DESCRIBE(PMAdTracker) {
    c.Base<Component>();
}

Handle<PMAdTracker> PMAdTracker::Instance() {
    return nullptr;
}

void PMAdTracker::Initialize() {}

void PMAdTracker::TrackRequest(const std::string&, PMAdType, const std::string&, const std::string&,
                               const std::string&) {}

void PMAdTracker::TrackDisplay(const std::string&, PMAdType, const std::string&, const std::string&,
                               const std::string&) {}

void PMAdTracker::TrackClick(const std::string&, PMAdType, const std::string&, const std::string&,
                             const std::string&) {}

void PMAdTracker::TrackShowMG(PMAdType) {}

void PMAdTracker::TrackSelectMGApp(PMAdType, const std::string&) {}

void PMAdTracker::TrackInstall() {}

void PMAdTracker::RegisterInstallAfterReceivedPushToken(const std::string&) {}

} // namespace PM
