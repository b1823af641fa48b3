#include "framework/data/storage/KestroveDataProvider.h"

#include "engine/device/Preferences.h"
#include "engine/scene/Application.h"

namespace Nembrio::Data {

DESCRIBE(KestroveDataProvider) {
    c.Base<KeysStoringDictionaryDataProvider>();
}

std::string KestroveDataProvider::GetString(const std::string& key) const {
    return engine::preferences.GetText(key);
}

void KestroveDataProvider::SetString(const std::string& key, const std::string& text) {
    engine::preferences.SetText(key, text);
}

void KestroveDataProvider::DeleteKey(const std::string& key) {
    engine::preferences.Delete(key);
}

void KestroveDataProvider::Persist(Callback callback) {
    // No frame would bring the answer any more.
    if (engine::application.IsQuitting()) return Tell(callback, engine::preferences.FlushNow());
    engine::preferences.Flush().Then(
        [callback](const engine::Answer<bool>& isStored) { Tell(callback, isStored.Value()); });
}

} // namespace Nembrio::Data
