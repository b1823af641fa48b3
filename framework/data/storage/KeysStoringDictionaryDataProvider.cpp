/*
 * Keeps a list of a container's keys in the storage beside its entries, one list for each profile.
 * The list of the current profile is read once into a set, changed by SetProfileString and
 * DeleteProfileKey, and written back by WillPersist if it has changed. Single deletions wait in
 * droppedKeys until then, while DeleteProfileData removes its entries at once.
 */
#include "framework/data/storage/KeysStoringDictionaryDataProvider.h"

#include "engine/base/Text.h"

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(KeysStoringDictionaryDataProvider) {
    c.Base<DictionaryDataProvider>();
}

void KeysStoringDictionaryDataProvider::IsProfileEmpty(const std::string& profile,
                                                       EmptinessCallback callback) {
    // Looks at the key list alone: a profile whose entries have lost their list counts as empty.
    Tell(callback, true, GetString(MetadataKey(dataIdentifier, profile)).empty());
}

void KeysStoringDictionaryDataProvider::DeleteProfileData(const std::string& profile, Callback callback) {
    // This has to be read before the metadata entry goes, since for a profile other than the
    // current one that list is the only source of keys.
    Keys own = ReadKeys(dataIdentifier, profile);
    if (profile == profileIdentifier) {
        for (const auto& [key, text] : formatter->GetAllData()) own.insert(key); // their list may be lost
    }
    DeleteEntries(own, profile);
    DeleteKey(MetadataKey(dataIdentifier, profile));
    if (profile == profileIdentifier) keys.reset(); // so that what is saved next is listed again
    Tell(callback, true);
}

std::vector<std::string> KeysStoringDictionaryDataProvider::GetAllDataKeys() {
    return {OwnKeys().begin(), OwnKeys().end()};
}

void KeysStoringDictionaryDataProvider::SetProfileString(const std::string& key, const std::string& text) {
    // insert tells whether the key is new, so a new text under a listed key leaves the list clean.
    // The |= keeps an earlier change from being forgotten.
    isKeysDirty |= OwnKeys().insert(key).second;
    DictionaryDataProvider::SetProfileString(key, text);
}

void KeysStoringDictionaryDataProvider::DeleteProfileKey(const std::string& key) {
    isKeysDirty |= OwnKeys().erase(key) > 0;
    droppedKeys.insert(key);
}

void KeysStoringDictionaryDataProvider::WillPersist() {
    // exchange empties droppedKeys while handing them over, so that the next save does not delete
    // them again.
    DeleteEntries(std::exchange(droppedKeys, {}), profileIdentifier);
    if (!std::exchange(isKeysDirty, false)) return;
    std::string metadataKey = MetadataKey(dataIdentifier, profileIdentifier);
    // The last key takes the list with it, and IsProfileEmpty then answers true.
    if (OwnKeys().empty()) return DeleteKey(metadataKey);
    SetString(metadataKey, Join(OwnKeys(), KeySeparator));
}

std::string KeysStoringDictionaryDataProvider::MetadataKey(const std::string& identifier,
                                                           const std::string& profile) {
    return CreateProfileString("dict_formatter_meta_" + identifier, profile);
}

KeysStoringDictionaryDataProvider::Keys
KeysStoringDictionaryDataProvider::ReadKeys(const std::string& identifier, const std::string& profile) const {
    std::string text = GetString(MetadataKey(identifier, profile));
    if (text.empty()) return {};
    std::vector<std::string> listed = Split(text, KeySeparator);
    return {listed.begin(), listed.end()};
}

KeysStoringDictionaryDataProvider::Keys& KeysStoringDictionaryDataProvider::OwnKeys() {
    // The optional tells a list not yet read from one that was read and found empty, so an empty
    // one is not fetched again on each call.
    if (!keys) keys = ReadKeys(dataIdentifier, profileIdentifier);
    return *keys;
}

// A property that has moved to another container may lie under the same key there. Then the entry stays.
void KeysStoringDictionaryDataProvider::DeleteEntries(const Keys& unwanted, const std::string& profile) {
    if (unwanted.empty()) return;
    Keys claimed;
    // If this container drops a and b while another one lists b, claimed holds b, and only the
    // entry of a is deleted.
    for (const std::string& other : otherDataIdentifiers) claimed.merge(ReadKeys(other, profile));
    for (const std::string& key : unwanted) {
        if (!claimed.contains(key)) DeleteKey(CreateProfileString(key, profile));
    }
}

} // namespace Nembrio::Data
