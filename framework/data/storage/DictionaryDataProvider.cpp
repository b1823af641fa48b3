/*
 * Copies texts between the formatter in memory and a storage that subclasses supply. Loading fills
 * the formatter, and saving writes its texts back under keys with the profile. Both saves and
 * DeleteAll end in FinishSave, which removes dropped keys before the storage persists.
 */
#include "framework/data/storage/DictionaryDataProvider.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(IDataProvider) {}
DESCRIBE(DictionaryDataProvider) {
    c.Base<Described, IDataProvider>();
}

void DictionaryDataProvider::Initialize(bool, Callback callback) {
    Log::InfoFormat("Initialize Dictionary Data Provider with identifier '{0}' and profile '{1}'",
                    dataIdentifier, profileIdentifier);
    isInitialized = true;
    Tell(callback, true);
}

void DictionaryDataProvider::LoadAll() {
    DictionaryProviderFormatter::Entries entries;
    for (const std::string& key : GetAllDataKeys())
        entries.Add(key, GetString(CreateProfileString(key, profileIdentifier)));
    formatter->SetAllData(std::move(entries));
}

void DictionaryDataProvider::Load(const std::string& key) {
    std::string text = GetString(CreateProfileString(key, profileIdentifier));
    // An empty text stands for a key that the storage lacks, so the formatter must not keep an
    // older value.
    if (text.empty()) return formatter->DeleteKey(key);
    formatter->SetData(key, std::move(text));
}

void DictionaryDataProvider::SaveAll(Callback callback) {
    for (const auto& [key, text] : formatter->GetAllData()) SetProfileString(key, text);
    FinishSave(std::move(callback));
}

void DictionaryDataProvider::SaveProperties(const std::vector<std::string>& keys, Callback callback) {
    for (const std::string& key : keys) {
        // A key that the formatter no longer has is skipped here; FinishSave deletes it.
        if (const std::string* text = formatter->GetData(key)) SetProfileString(key, *text);
    }
    FinishSave(std::move(callback));
}

void DictionaryDataProvider::DeleteAll(Callback callback) {
    formatter->SetAllData({});
    // Also covers stored keys that were never loaded. Those that were loaded are deleted again in
    // FinishSave, so DeleteKey has to accept a key that is already gone.
    for (const std::string& key : GetAllDataKeys()) DeleteProfileKey(key);
    FinishSave(std::move(callback));
}

std::string DictionaryDataProvider::CreateProfileString(const std::string& key, const std::string& profile) {
    return profile.empty() ? key : profile + "#" + key;
}

void DictionaryDataProvider::SetProfileString(const std::string& key, const std::string& text) {
    SetString(CreateProfileString(key, profileIdentifier), text);
}

void DictionaryDataProvider::DeleteProfileKey(const std::string& key) {
    DeleteKey(CreateProfileString(key, profileIdentifier));
}

void DictionaryDataProvider::FinishSave(Callback callback) {
    // When a container shrinks from three chunks to two, the third key is deleted here. Keys that
    // have come back are not in the list, so nothing just written is lost.
    for (const std::string& key : formatter->TakeKeysToRemove()) DeleteProfileKey(key);
    WillPersist();
    Persist(std::move(callback));
}

} // namespace Nembrio::Data
