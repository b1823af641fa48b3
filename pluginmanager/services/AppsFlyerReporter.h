#pragma once

#include <string>

namespace PM {

// Leads from a promoted game to its store page, so that an install counts for the place that promoted it.
class AppsFlyerReporter {
public:
    // The source is that place, the type the link's campaign and the old type that of the plain store page.
    static void OpenStoreAndReport(const std::string& appId, const std::string& source,
                                   const std::string& type, const std::string& oldType);
};

} // namespace PM
