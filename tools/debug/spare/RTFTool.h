#pragma once

#include "engine/base/Files.h"
#include "tools/debug/tester/ConsoleMessage.h"

namespace PM::Testing {

// Writes lines of the log as a document for word processors.
class RTFTool {
public:
    // Slashes in the name become hyphens. The result says why nothing was written.
    static engine::FileResult SaveLogToRTF(const engine::Path& folder, const std::string& fileName,
                                           const std::deque<ConsoleMessage>& entries,
                                           const std::string& subject, const std::string& firstMessage);
};

} // namespace PM::Testing
