/*
 * Turns the entries of the log into one text with rich-text markup and writes it to a file in a
 * single step. Errors and exceptions come out bold and red with their stack trace, warnings bold
 * and orange, everything else plain.
 */
#include "tools/debug/spare/RTFTool.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMUtils.h"

namespace PM::Testing {

using namespace engine;

namespace {

// Colour numbers count the entries of this table, and the empty one before white is 0: cf2 is
// orange and cf3 is red. The first brace stays open until SaveLogToRTF adds its partner.
constexpr const char* rtfHead =
    "{\n{\\colortbl;\\red255\\green255\\blue255;\\red255\\green140\\blue0;\\red255\\green0\\blue0;}\n\n";

std::string RtfLine(std::size_t index, const ConsoleMessage& entry) {
    // A bare brace in a message would open or close a group.
    std::string text = Replace(Replace(entry.message, "{", "\\{"), "}", "\\}");
    text = "[" + engine::ToText(int(index)) + "] " + PMUtils::ChangeLinkPrefixes(text);
    if (entry.type == LogKind::Error || entry.type == LogKind::Exception)
        return "\\b \\cf3 " + text + "\\b0 \\\n" + entry.stackTrace + "\\\n";
    if (entry.type == LogKind::Warning) return "\\b \\cf2 " + text + "\\b0 \\\n";
    return "\\cf0 " + text + "\\\n";
}

} // namespace

FileResult RTFTool::SaveLogToRTF(const Path& folder, const std::string& fileName,
                                 const std::deque<ConsoleMessage>& entries, const std::string& subject,
                                 const std::string& firstMessage) {
    std::string text = rtfHead;
    text += "\\b " + subject + "\\b0 \\\n\\b " + firstMessage + "\\b0 \\\n";
    for (std::size_t i = 0; i < entries.size(); ++i) text += RtfLine(i, entries[i]);
    Path file = folder / Replace(fileName, "/", "-");
    PMLogger::Info([&] { return "RTFTool : SaveLogToRTF: '" + file.string() + "'"; }, LogPriority::Low);
    return WriteText(file, text + "}");
}

} // namespace PM::Testing
