#pragma once

#include "engine/scene/Routine.h"

#include <string>

namespace PM {

// Leads from a promoted game to its store page, so that an install counts for the place that promoted it.
class AppsFlyerReporter {
public:
    // The source is that place, the type the link's campaign and the old type that of the plain store page.
    // It may open a few frames later.
    static void OpenStoreAndReport(const std::string& appId, const std::string& source,
                                   const std::string& type, const std::string& oldType);

private:
    static bool IsReported(const std::string& appId);
    static engine::Routine OpenLink(std::string appId, std::string source, std::string type);
    static void OpenStorePage(const std::string& appId, const std::string& campaign);
};

} // namespace PM
