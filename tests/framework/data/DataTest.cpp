/*
 * Implements helpers for the data tests: they build configuration text, imitate a killed process
 * and collect the keys that events bring. A crash is played by stopping the core, writing the
 * earlier disk contents over whatever the shutdown has stored, and starting again.
 */
#include "tests/framework/data/DataTest.h"

#include "engine/base/MainThread.h"

#include <thread>

namespace Nembrio::Data {

using engine::Format;

DESCRIBE(MemoryProvider) {
    c.Base<KeysStoringDictionaryDataProvider>();
}

namespace {

engine::Path PreferencesFile() {
    return engine::folders.data / "preferences";
}

} // namespace

void MemoryProvider::Initialize(bool readOnly, Callback callback) {
    auto start = [=, this] { DictionaryDataProvider::Initialize(readOnly, callback); };
    // The lambda holds a copy of the callback, because a posted start runs after this method has
    // returned.
    startsLate ? engine::Post(start) : start();
}

std::string DataTest::Definition(const char* formatter, const char* format, const char* provider) {
    return Format(
        R"({{"providerTypeName": "{0}", "formatterTypeName": "{1}", "serializationFormat": "{2}"}})",
        provider, formatter, format);
}

std::string DataTest::Container(const std::string& key, const std::string& definitions,
                                const std::string& settings) {
    // Doubled braces come out as single ones. The comma is added only along with settings, since
    // an empty tail would break the JSON.
    return Format(
        R"({{"key": "{0}", "uniqueDataIdentifier": "{1}", "dataContainerDefinitionHistory": [{2}]{3}}})", key,
        key == "Local" ? "0" : key, definitions, settings.empty() ? "" : "," + settings);
}

void DataTest::Configure(const std::string& containers, const std::string& settings) {
    UseConfig(Format(R"({{"data": {{"dataContainers": [{0}]{1}}}}})", containers,
                     settings.empty() ? "" : "," + settings));
}

std::string DataTest::Disk() {
    return engine::ReadText(PreferencesFile()).value_or("{}");
}

void DataTest::CrashWith(const std::string& disk) {
    StopCore();
    ASSERT_TRUE(engine::WriteText(PreferencesFile(), disk));
    // Opened again so that the preferences in memory match the file just replaced.
    engine::preferences.Open(PreferencesFile());
    StartCore();
}

void DataTest::CrashWithHalf(const std::string& storageKey) {
    std::string text = engine::preferences.GetText(storageKey);
    ASSERT_FALSE(text.empty());
    engine::preferences.SetText(storageKey, text.substr(0, text.size() / 2));
    // Crash reads the disk before it stops the core, so the cut text has to be there by then.
    ASSERT_TRUE(engine::preferences.FlushNow());
    Crash();
}

DataTest::Texts DataTest::Dumps() {
    Texts texts;
    engine::Path folder = engine::folders.data / "DataContainerDump";
    for (const std::string& name : engine::List(folder)) texts.push_back(*engine::ReadText(folder / name));
    return texts;
}

DataTest::Texts& DataTest::Listen(DataEvents::KeyEvent& event) {
    // The handler keeps this reference. A list leaves its elements in place when later calls add
    // more, which a vector would not.
    Texts& keys = heard.emplace_back();
    subscriptions.push_back(event.Add([&keys](const std::string& key) { keys.push_back(key); }));
    return keys;
}

} // namespace Nembrio::Data
