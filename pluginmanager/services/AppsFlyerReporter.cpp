#include "pluginmanager/services/AppsFlyerReporter.h"

namespace PM {

void AppsFlyerReporter::OpenStoreAndReport(const std::string&, const std::string&, const std::string&,
                                           const std::string&) {}

} // namespace PM
