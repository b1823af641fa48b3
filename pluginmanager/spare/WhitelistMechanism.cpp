/*
 * Fetches a table of app ids and schemes and answers lookups from it. Initialize settles the
 * address and starts Download, which hands a good answer to Read, which fills schemeTranslator.
 * The download runs on after Initialize has returned, so until it is done TranslateAppIdToScheme
 * finds nothing and answers with an empty text.
 */
#include "pluginmanager/spare/WhitelistMechanism.h"

#include "engine/base/Text.h"
#include "engine/net/Web.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"

namespace PM {

using namespace engine;

DESCRIBE(WhitelistMechanism) {
    c.Base<Component>();
}

void WhitelistMechanism::Initialize() {
    schemeAddress = GetWhitelistConfigUrl();
    Start(Download());
}

// The publisher's own games and those of its partners have a list of their own.
std::string WhitelistMechanism::GetWhitelistConfigUrl() {
    std::string address = PluginManager::GetRemoteParameter("PM_SCHEME_TRANSLATION");
    if (!address.empty()) return address;
    std::string app = PMNativeUtils::GetBundleIdentifier();
    std::string prefixes = PluginManager::GetLocalParameter("PM_SCHEME_PREFIXES");
    // Empty parts must be dropped: every id starts with an empty prefix, so a closing ";" would
    // otherwise make any app count as ours.
    bool isOurs = std::ranges::any_of(Split(prefixes, ";", EmptyParts::Drop),
                                      [&](const std::string& prefix) { return app.starts_with(prefix); });
    return PluginManager::GetLocalParameter("PM_SCHEME_SERVER") + "/Schemes/" +
           (isOurs || app.starts_with("com.halverngames") ? "com.halverngames" : "default") +
           ".translation.csv";
}

Routine WhitelistMechanism::Download() {
    Answer<HttpAnswer> download = Web::Get(schemeAddress);
    HttpAnswer answer = co_await download;
    if (answer.Ok())
        Read(answer.Text());
    else
        PMLogger::Info("WWW error: the list of schemes did not come");
}

void WhitelistMechanism::Read(std::string_view text) {
    // Cleared only once a new list is here; after a failed download the former entries stay.
    schemeTranslator.Clear();
    for (const std::string& line : Split(text, "\n", EmptyParts::Drop)) {
        std::vector<std::string> parts = Split(line, ",", EmptyParts::Drop);
        // A line counts only with exactly two parts that are not empty: "a,b" is taken, "a," and
        // "a,b,c" are passed over.
        if (parts.size() == 2) schemeTranslator.Add(parts[0], parts[1]);
    }
}

std::string WhitelistMechanism::TranslateAppIdToScheme(const std::string& appId) const {
    const std::string* scheme = schemeTranslator.Find(appId);
    return scheme ? *scheme : "";
}

} // namespace PM
