#pragma once

#include "framework/data/storage/DictionaryDataProvider.h"

#include <set>

namespace Nembrio::Data {

// Base of providers whose storage can't list its keys. Those of the container stand in one more entry:
// "dict_formatter_meta_0" holds "chunk_0_0;chunk_0_1".
class KeysStoringDictionaryDataProvider : public DictionaryDataProvider {
    DESCRIBED(KeysStoringDictionaryDataProvider)

public:
    static constexpr const char* KeySeparator = ";"; // no key may contain it

    void IsProfileEmpty(const std::string& profile, EmptinessCallback callback) override;
    // Lasts with the next save.
    void DeleteProfileData(const std::string& profile, Callback callback) override;

protected:
    std::vector<std::string> GetAllDataKeys() override;
    void SetProfileString(const std::string& key, const std::string& text) override;
    void DeleteProfileKey(const std::string& key) override;
    void WillPersist() override;

private:
    using Keys = std::set<std::string>;

    static std::string MetadataKey(const std::string& identifier, const std::string& profile);
    Keys ReadKeys(const std::string& identifier, const std::string& profile) const;
    Keys& OwnKeys();
    void DeleteEntries(const Keys& unwanted, const std::string& profile);

    std::optional<Keys> keys; // read on first use
    Keys droppedKeys;         // their entries go before the next commit
    bool isKeysDirty = false;
};

} // namespace Nembrio::Data
