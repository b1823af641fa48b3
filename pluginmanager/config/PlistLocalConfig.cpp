/*
 * Turns the property list shipped with the game into a flat text map, checks the keys the game
 * can't do without and hands the results on. LoadPlist only reads; ParsePlist then sets up the
 * logger, fills the fields of the single instance and gives the main document's address to
 * PublisherConfig. The last methods keep a tester's replacement for that address in the
 * preferences, which PublisherConfig takes when it starts to load.
 */
#include "pluginmanager/config/PlistLocalConfig.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Number.h"
#include "engine/base/Xml.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Application.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/config/PublisherConfig.h"

namespace PM {

using namespace engine;

namespace {

constexpr std::string_view eachStart = "PM_NEW_START_CNF_FOR_TEST";
constexpr std::string_view nextStart = "PM_NEW_SINGLE_START_CNF_FOR_TEST";

void NoteTime(std::string_view what, DateTime begin) {
    PMLogger::Info([&] {
        return std::string(what) + " in: " + ToText((Clock::UtcNow() - begin).TotalSeconds()) + "s.";
    });
}

// A plist writes a boolean as an empty element, so the node's name is its value. Nested containers
// are not descended into: their key stays, with an empty text.
std::string ReadValue(const XmlNode& node) {
    if (node.name == "dict" || node.name == "array") return "";
    if (node.name == "true" || node.name == "false") return node.name;
    return node.InnerText();
}

// Keys and values in turn, by whatever names their nodes have.
TextMap ReadDictionary(const XmlNode& dictionary) {
    TextMap parameters;
    const std::vector<XmlNode>& nodes = dictionary.children;
    // The bound looks one node ahead, so a last key without a value is dropped: of five nodes, 0
    // to 3 make two pairs and node 4 is ignored.
    for (std::size_t i = 0; i + 1 < nodes.size(); i += 2) {
        std::string key = nodes[i].InnerText();
        if (!parameters.Add(key, ReadValue(nodes[i + 1])))
            throw XmlError("the key '" + key + "' stands twice", nodes[i].line);
    }
    return parameters;
}

bool IsThere(const TextMap& parameters, std::string_view key) {
    if (parameters.Contains(key)) return true;
    LogError("PlistLocalConfig : ERROR! Missing key in plist: '" + std::string(key) + "'!!!");
    return false;
}

// Only tests that the value can be read; the result is thrown away and the map keeps the text.
template <class T>
bool IsValid(const TextMap& parameters, std::string_view key, std::optional<T> (*read)(std::string_view)) {
    if (read(ValueOf(parameters, key))) return true;
    LogError("PlistLocalConfig : ERROR! Missing key or invalid value: '" + std::string(key) + "'!!!");
    return false;
}

void SwitchLogger(const TextMap& parameters) {
    PMLogger::SetLogsToShow(ValueOf(parameters, "PMSDK_SHOW_LOGS"), ValueOf(parameters, "PM_LOG_LEVEL"));
    PMLogger::Info([] { return "PMLogger.LogsToShow: " + Value::Of(PMLogger::LogsToShow()).ToText(); },
                   LogPriority::High);
    // A missing or unreadable switch warns and counts as off, but does not make ParsePlist fail.
    std::optional<bool> isOn = ParseBool(ValueOf(parameters, "PM_DEBUG_ON"));
    if (!isOn) LogWarning("PlistLocalConfig : Missing key or invalid value: 'PM_DEBUG_ON'!!!");
    isOn.value_or(false) ? PMLogger::EnableDebug() : PMLogger::DisableDebug();
}

} // namespace

PlistLocalConfig& PlistLocalConfig::Instance() {
    static PlistLocalConfig instance;
    return instance;
}

std::optional<TextMap> PlistLocalConfig::LoadPlist(std::string_view text) {
    PMLogger::Info("PlistLocalConfig : LoadPlist");
    const DateTime begin = Clock::UtcNow();
    std::optional<TextMap> parameters;
    for (const XmlNode& node : XmlNode::Read(text).children) {
        PMLogger::Info([&] { return "PlistLocalConfig : Xml node: " + node.name; }, LogPriority::Low);
        // Takes the first child whatever its name. An empty dictionary gives an empty map, while a
        // missing one leaves the result at none.
        if (node.name == "plist" && !node.children.empty())
            parameters = ReadDictionary(node.children.front());
    }
    NoteTime("PlistLocalConfig : Loaded plist", begin);
    return parameters;
}

std::optional<TextMap> PlistLocalConfig::LoadPlistFile(const std::string& name) {
    std::optional<Path> file = folders.FindContent(name);
    std::optional<std::string> text = file ? ReadText(*file) : std::nullopt;
    if (!text) throw std::runtime_error("There is no " + name);
    try {
        return LoadPlist(*text);
    } catch (const XmlError& error) {
        // Rethrown as a general error, since the line alone would not tell which file is meant.
        throw std::runtime_error(name + ":" + ToText(error.line) + ": " + error.what());
    }
}

// Stops at the first key that fails, and what was set until then stays: without xmlUrl, the
// logger, the version and appId have already changed. In the editor the update interval and appId
// are not asked for.
bool PlistLocalConfig::ParsePlist(const TextMap& parameters) {
    PMLogger::Info("PARSE PLIST", LogPriority::High);
    const DateTime begin = Clock::UtcNow();
    actualAppVersion = PMNativeUtils::GetAppVersion();
    SwitchLogger(parameters);
    PMLogger::Info([&] { return "Actual APP version: " + actualAppVersion.ToText(); });

    if (!IsValid(parameters, "isLandscape", ParseBool)) return false;
    if (!Surroundings::isInEditor) {
        if (!IsValid(parameters, "xmlUpdateInterval_hours", NumberIn)) return false;
        if (!IsThere(parameters, "appId")) return false;
        appId = ValueOf(parameters, "appId");
    }
    if (!IsThere(parameters, "xmlUrl")) return false;
    xmlUrl = ValueOf(parameters, "xmlUrl");
    PublisherConfig::SetXmlUrl(xmlUrl);
    NoteTime("Parsed plist/local config SUCCESSFULLY", begin);
    return true;
}

std::optional<TextMap> PlistLocalConfig::LoadAndParsePlist(std::string_view text) {
    const DateTime begin = Clock::UtcNow();
    std::optional<TextMap> parameters = LoadPlist(text);
    // No dictionary is parsed as an empty map, so it fails the same checks and ends in the same
    // exit. An XmlError from LoadPlist goes on to the caller.
    if (!ParsePlist(parameters.value_or(TextMap()))) {
        LogError("ERROR WHILE PARSING PLIST!!!");
        LogError("Application QUIT!");
        application.Quit(1);
    }
    NoteTime("Loaded and parsed plist", begin);
    return parameters;
}

void PlistLocalConfig::SetNewStartConfigForTest(bool onlyOnce, const std::string& configName) {
    preferences.SetText(onlyOnce ? nextStart : eachStart, configName);
}

void PlistLocalConfig::CancelNewStartConfigForTest() {
    preferences.Delete(nextStart);
    preferences.Delete(eachStart);
}

// The choice for one start goes before the lasting one, and that before the given address. Reading
// uses up the first: with A stored for the next start and B for each, the first call gives A and
// the second B. So call it once per start.
std::string PlistLocalConfig::TakeStartConfig(const std::string& otherwise) {
    if (!Surroundings::isForTesters) return otherwise;
    std::string config = preferences.GetText(nextStart, preferences.GetText(eachStart, otherwise));
    preferences.Delete(nextStart);
    return config;
}

} // namespace PM
