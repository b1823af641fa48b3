/*
 * Builds a mailto address from the support address, a subject and the log, and hands it to the
 * device. Open makes the subject; Body puts it before the numbered messages and shortens the whole
 * from the front. Both texts are percent-encoded afterwards, so that an & or a line break in the
 * log does not break the address apart.
 */
#include "tools/debug/tester/LogMail.h"

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/base/PercentEncoding.h"
#include "engine/base/Text.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"
#include "pluginmanager/common/PMUtils.h"
#include "pluginmanager/common/Version.h"
#include "tools/debug/tester/Console.h"
#include "tools/debug/tester/TesterLook.h"

namespace PM::Testing {

using namespace engine;

void LogMail::Open(const std::deque<ConsoleMessage>& messages) {
    std::string subject =
        "PMSDK v." + std::string(sdkVersion) + " Debug Log of " + PMNativeUtils::GetBundleIdentifier();
    std::string address = PluginManager::GetLocalParameter("PM_SUPPORT_MAIL");
    PMLogger::Info(
        [&] {
            return "Sending: " + engine::ToText(int(messages.size())) + " messages to " + address +
                   ". Console v. " + Console::scriptVersion + " & PM v. " + std::string(sdkVersion);
        },
        LogPriority::High);
    std::string body = Body(subject, messages);
    Device::Get<Apps>().OpenAddress("mailto:" + address + "?subject=" + PercentEncode(subject) +
                                    "&body=" + PercentEncode(body));
}

std::string LogMail::Body(const std::string& subject, const std::deque<ConsoleMessage>& messages) {
    std::string body = subject + ". Console v. " + Console::scriptVersion +
                       "\nDebug has: " + engine::ToText(int(messages.size())) +
                       " messages. Time created: " + engine::ToText(Clock::LocalNow()) + "\n\n\n";
    for (std::size_t i = 0; i < messages.size(); ++i) {
        body += "[" + engine::ToText(int(i)) + "] ";
        body += PMUtils::ChangeLinkPrefixes(messages[i].message) + "\n";
    }
    std::size_t letters = 0;
    // Letters are code points, not bytes, so that the cut below falls between characters.
    for ([[maybe_unused]] char32_t letter : CodePoints(body)) ++letters;
    // A body of 5000 letters loses its first 936, so the heading goes first and the end of the log
    // stays.
    return letters > mostLetters ? body.substr(EndOfLetters(body, letters - mostLetters)) : body;
}

} // namespace PM::Testing
