/*
 * Passes reads, writes and deletions of single entries straight on to the engine's preferences;
 * the base classes decide which keys there are, and Persist asks for the flush to disk and reports
 * how it went.
 */
#include "framework/data/storage/KestroveDataProvider.h"

#include "engine/device/Preferences.h"
#include "engine/scene/Application.h"

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(KestroveDataProvider) {
    c.Base<KeysStoringDictionaryDataProvider>();
}

std::string KestroveDataProvider::GetString(const std::string& key) const {
    return preferences.GetText(key);
}

void KestroveDataProvider::SetString(const std::string& key, const std::string& text) {
    preferences.SetText(key, text);
}

void KestroveDataProvider::DeleteKey(const std::string& key) {
    preferences.Delete(key);
}

void KestroveDataProvider::Persist(Callback callback) {
    // No frame would bring the answer any more.
    if (application.IsQuitting()) return Tell(callback, preferences.FlushNow());
    // The callback is copied into the lambda, because the answer may come after Persist has
    // returned.
    preferences.Flush().Then(
        [callback](const engine::Answer<bool>& isStored) { Tell(callback, isStored.Value()); });
}

} // namespace Nembrio::Data
